import type { ClassicAnswer } from '../../core/classic-module';
import { mayEdit } from '../../domain/contributions';
import { IN_TRASH } from '../../domain/documents';
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import type { CapturedDocument } from '../../data/captured';
import { refuse } from '../pieces/answers';

export const DOCUMENTS = 'capitalized-documents';

/** What the person wrote into a field, commas and all. */
export const typed = ({ asked }: Call, name: string) => asked.texts(name)[0] ?? '';

type Work = (document: CapturedDocument, call: Call) => ClassicAnswer | Promise<ClassicAnswer>;

/** An action about the document that a field names. */
export const about =
  (work: Work, field = 'id_art') =>
  (call: Call) => {
    const document = call.table(DOCUMENTS).get(call.asked.text(field));
    return document
      ? work(document, call)
      : refuse(call, words('This document no longer exists.', 'Ce document n’existe plus.'));
  };

/** The same for a change. It is refused in words: after a 403 the client leaves the page, with all that was typed. */
export const changing = (work: Work, field?: string) =>
  about(
    (document, call) =>
      mayEdit(call, document)
        ? work(document, call)
        : refuse(
            call,
            document.status === 'trash'
              ? IN_TRASH
              : words('You may not change this document.', 'Vous ne pouvez pas modifier ce document.'),
          ),
    field,
  );

/** What the person has chosen about the classic viewer. */
export const viewerChoices = ({ user }: Pick<Call, 'user'>) => (user.preferences.viewer ??= {});
