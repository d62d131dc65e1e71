import type { Module } from 'vuex'

interface FieldSpec<T> {
  /** The mutation's constant; its value is its own name. */
  mutation: string
  initial: () => T
  /** Turns a committed value into the stored one. */
  read?: (value: T) => T
}

/**
 * A namespaced store module with one mutation, one getter and one action for each field: the getter has the
 * field's name, the action is "set" and the name with a capital.
 */
export function makeModule<S extends object>(fields: { [K in keyof S]: FieldSpec<S[K]> }): Module<S, any> {
  const entries = Object.entries(fields) as [string, FieldSpec<any>][]
  const each = <V>(make: (field: string, spec: FieldSpec<any>) => [string, V]) =>
    Object.fromEntries(entries.map(([field, spec]) => make(field, spec)))

  return {
    namespaced: true,
    state: () => each((field, spec) => [field, spec.initial()]) as S,
    mutations: each((field, { mutation, read }) => [
      mutation,
      (state: any, value: unknown) => {
        state[field] = read ? read(value) : value
      },
    ]),
    getters: each((field) => [field, (state: any) => state[field]]),
    actions: each((field, { mutation }) => [
      `set${field[0].toUpperCase()}${field.slice(1)}`,
      ({ commit }: any, value: unknown) => commit(mutation, value),
    ]),
  }
}
