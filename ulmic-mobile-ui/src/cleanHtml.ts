import DOMPurify from 'dompurify'

/**
 * Rich text from a server, to be put into a screen as it is. Nothing in it runs, and nothing reaches beyond it: styles
 * would hold for the whole app, and a form sends what is typed to whom it likes.
 */
export const cleanHtml = (html: string) =>
  DOMPurify.sanitize(html, { USE_PROFILES: { html: true }, FORBID_TAGS: ['style', 'form'] })
