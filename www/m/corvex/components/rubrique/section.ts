import type { Id } from '@/lib/mvc';

/** A section as the tree gives it, or as little of it as a document knows. */
export interface Section {
  id: Id;
  name?: string;
  allowWrite?: boolean;
  /** It only leads to others. */
  isGhost?: boolean;
}
