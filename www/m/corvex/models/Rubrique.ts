import type { Id } from '@/lib/mvc';

/** A section as components hold it: a plain record of the tree, or as little of it as a document knows. */
export default interface Rubrique {
  id: Id;
  name?: string;
  allowWrite?: boolean;
  /** It only leads to others. */
  isGhost?: boolean;
}
