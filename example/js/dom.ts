export const byId = (id: string) => document.getElementById(id)!

export const onClick = (id: string, act: () => void) => byId(id).addEventListener('click', act)

export const valueOf = (id: string) => (byId(id) as HTMLInputElement).value

export const setAttribute = (id: string, name: string, value: string) => byId(id).setAttribute(name, value)
