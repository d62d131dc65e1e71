import archive from '../../assets/files/archive.svg'
import audio from '../../assets/files/audio.svg'
import document from '../../assets/files/document.svg'
import other from '../../assets/files/other.svg'
import pdf from '../../assets/files/pdf.svg'
import sheet from '../../assets/files/sheet.svg'
import slides from '../../assets/files/slides.svg'
import video from '../../assets/files/video.svg'

/** Kinds are told by what an address holds, anywhere in it; the first match counts. */
const holds = (endings: string[]) => (address: string) => endings.some((ending) => address.includes(ending))

export const isPicture = holds(['.jpeg', '.png', '.jpg', '.gif'])
export const isOffice = holds(['.xls', '.doc', '.ppt'])
export const isPdf = holds(['.pdf'])

const KINDS: [(address: string) => boolean, string][] = [
  [holds(['.xls']), sheet],
  [isPdf, pdf],
  [holds(['.ppt']), slides],
  [holds(['.rar']), archive],
  // ".mpeg" is a sound here, though ".mpg" is a film.
  [holds(['.avi', '.mov', '.rmvb', '.rm', '.flv', '.mp4', '.mpg']), video],
  [holds(['.mp3', '.mpeg', '.wma', '.midi']), audio],
  [holds(['.doc']), document],
  [holds(['.zip']), archive],
]

export const iconOf = (address: string) => KINDS.find(([fits]) => fits(address))?.[1] ?? other
