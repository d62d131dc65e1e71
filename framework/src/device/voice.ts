type Told = (text: string) => void
type Done = () => void

interface Place {
  prefixName?: string
  url?: string
}

export const ULMVoice = {
  doTextToVoice(_options: Place & { text?: string }, _cb?: Told) {},
  doVoiceToText(_options: Place, _cb?: Told) {},
  doRecord(_options: Place & { productCode?: string }, _cb?: Told) {},
  doPlay(_options: { audioUrl?: string }, _cb?: Done) {},
  stopPlay(_cb?: Done) {},
}
