/** Photos travel as their addresses, joined by "&&". */
export const photoUrls = (text?: string | null) => (text ?? '').split('&&').filter(Boolean)

/** The same as a form holds them. */
export const splitPhotos = (text?: string | null) => photoUrls(text).map((photoUrl) => ({ photoUrl }))

export const joinPhotos = (photos?: { photoUrl?: string }[] | null) =>
  (photos ?? []).flatMap(({ photoUrl }) => photoUrl || []).join('&&')
