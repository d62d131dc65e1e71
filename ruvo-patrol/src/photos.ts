/** Photos travel as their addresses, joined by "&&". */
export const splitPhotos = (text?: string | null) =>
  (text ?? '')
    .split('&&')
    .filter(Boolean)
    .map((photoUrl) => ({ photoUrl }))

export const joinPhotos = (photos?: { photoUrl?: string }[] | null) =>
  (photos ?? []).flatMap(({ photoUrl }) => photoUrl || []).join('&&')
