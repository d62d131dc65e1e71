/** Business parts that two products need: the kit knows no product, and products never import each other. */
export {
  offerCollection,
  returnCollection,
  takeCollection,
  takeOffered,
  type Collected,
  type CollectionRecord,
  type CollectionRequirement,
} from './src/handOff/collection'
export {
  putSignature,
  REFUSED,
  SIGNED_IN,
  takeSignature,
  type SignatureHandOff,
} from './src/handOff/signature'
