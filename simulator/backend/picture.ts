/** The address of a sample photo: a text on a colour. */
export const picture = (text: string, colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 200"><path fill="${colour}" d="M0 0h320v200H0z"/>` +
      `<text x="160" y="108" text-anchor="middle" font-size="24" fill="#fff">${text}</text></svg>`,
  )}`
