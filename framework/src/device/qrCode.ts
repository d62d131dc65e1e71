/** Draws a code into an empty element; emptying the element takes it away. */
export async function drawQrCode(_element: HTMLElement, _text: string, _size: number) {}
