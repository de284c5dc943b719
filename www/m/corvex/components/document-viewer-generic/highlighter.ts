/*
 * Fetches the optional highlighter and its navigation menu while the module itself is loading, and
 * offers a way to undo earlier marking. Either export is undefined where its module does not
 * exist, so callers must check before using it.
 */
import type { AnalysisTerms } from '@/corvex/models/documents/document.model';
import type Document from '@/corvex/models/documents/document.model';
import { hasModule, loadModule } from '@/lib/modules';
import type { AnyView, ViewClass } from '@/lib/mvc';

/** Marks terms and entities in a document's text. */
export interface Highlighter {
  initHighlight(options: { textContainer: JQuery; markNavigationMenu?: AnyView }): void;
}

interface HighlighterOptions {
  searchTerms?: readonly string[];
  terms?: AnalysisTerms[];
  model: Document;
  highlightEntities: boolean;
}

const CONTROLLER = 'corvex/components/document-highlighter/document-highlighter.controller';
const MENU = 'corvex/components/document-highlighter/mark-navigation-menu/mark-navigation-menu.view';

const load = async <T>(id: string) => (hasModule(id) ? loadModule<T>(id) : undefined);

/**
 * Importers wait here until both loads have settled, and can then use the exports without awaiting
 * anything.
 */
export const [HighlighterController, MarkNavigationMenu] = await Promise.all([
  load<new (options: HighlighterOptions) => Highlighter>(CONTROLLER),
  load<ViewClass>(MENU),
]);

/** Takes marks out of a text that is about to be marked again. */
export function removeMarks(elements: Iterable<Element>): void {
  for (const element of elements) {
    for (const link of element.querySelectorAll('.ontology-link')) link.remove();
    // The mark goes but its content stays. Normalizing then joins the split pieces of text, so a
    // term is not spread over several nodes.
    for (const mark of element.querySelectorAll('.term-mark')) mark.replaceWith(...mark.childNodes);
    element.normalize();
  }
}
