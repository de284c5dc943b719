import { uiChannel } from '@/message-channels';

/** A part of a form whose text counts only once it is chosen, added, created or saved there. */
export interface TypedPart {
  element: Element;
  /**
   * The form is about to be saved: takes the text as if the user had pressed the part's own button. No answer means that
   * there is nothing to take, and false that something can't be taken, which the part tells.
   */
  take(): PromiseLike<unknown> | undefined;
}

const typedParts = new Set<TypedPart>();

/** Answers what ends the part. */
export function offerTyped(part: TypedPart): () => void {
  typedParts.add(part);
  return () => void typedParts.delete(part);
}

/**
 * Call it before a form is saved, or what it shows is sent. Answers whether to go on; nothing when there is nothing to wait
 * for.
 */
export function takeTyped(form: Element): Promise<boolean> | undefined {
  const taking = [...typedParts].flatMap((part) => (form.contains(part.element) && part.take()) || []);
  if (taking.length === 0) return undefined;
  // What an earlier try was refused for no longer holds.
  uiChannel.trigger('change:sent');
  return Promise.all(taking).then((answers) => !answers.includes(false));
}
