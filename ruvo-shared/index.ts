/** Business parts that two products need: the kit knows no product, and products never import each other. */
export {}
