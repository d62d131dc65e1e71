/**
 * Makes a short WAV recording in memory and plays recordings one at a time. `playing` holds the
 * current audio element: `play` first calls `stop`, whose pause also settles the promise of the
 * recording before.
 */
const RATE = 8000

/** Two falling tones, one second long, in place of what was said. */
export function voiceNote() {
  const samples = Uint8Array.from({ length: RATE }, (_, at) => {
    const pitch = at < RATE / 2 ? 440 : 330
    // Eight-bit WAV samples are unsigned with silence at 128; an amplitude of 60 keeps them
    // between 68 and 188, inside a byte.
    return 128 + 60 * Math.sin((2 * Math.PI * pitch * at) / RATE)
  })
  const head = new DataView(new ArrayBuffer(44))
  const text = (at: number, letters: string) =>
    letters.split('').forEach((letter, place) => head.setUint8(at + place, letter.charCodeAt(0)))
  text(0, 'RIFF')
  // Counts what follows the first 8 bytes: 36 of header plus 8000 samples make 8036. `true`
  // selects little-endian, which RIFF requires.
  head.setUint32(4, 36 + samples.length, true)
  text(8, 'WAVEfmt ')
  head.setUint32(16, 16, true)
  head.setUint16(20, 1, true)
  head.setUint16(22, 1, true)
  head.setUint32(24, RATE, true)
  head.setUint32(28, RATE, true)
  head.setUint16(32, 1, true)
  head.setUint16(34, 8, true)
  text(36, 'data')
  head.setUint32(40, samples.length, true)
  return new Blob([head, samples], { type: 'audio/wav' })
}

let playing: HTMLAudioElement | undefined

/** Resolves when the recording has ended or was stopped. */
export function play(address: string) {
  stop()
  const audio = new Audio(address)
  playing = audio
  return new Promise<void>((resolve, reject) => {
    // A pause must resolve too, because `stop` ends playback without an `ended` event.
    audio.onended = audio.onpause = () => resolve()
    audio.onerror = () => reject(JSON.stringify({ message: '录音播放失败' }))
    audio.play().catch(() => reject(JSON.stringify({ message: '录音播放失败' })))
  })
}

export function stop() {
  playing?.pause()
  playing = undefined
}
