/*
 * Marks the terms in one document's texts and puts the navigation menu, terms panel and entity
 * chips into its viewer. What is made for a root belongs to one Owner: marking the same root again
 * ends the former one first, which takes down its marks and views. The caller gets back a function
 * that marks the texts anew with the same controller, for use after a text has changed.
 */
import { createView } from '@classic/bridges/views';
import { byId } from '@classic/shell/nodes';
import { Owner, ownerOf } from '@classic/shell/owner';
import DocumentHighlighterController from '@/corvex/components/document-highlighter/document-highlighter.controller';
import MarkNavigationMenu from '@/corvex/components/document-highlighter/mark-navigation-menu/mark-navigation-menu.view';
import type { HighlighterOptions } from '@/corvex/components/document-highlighter/term-highlighter';
import DocumentTermsPanel from '@/corvex/components/document-highlighter/terms-panel/terms-panel.view';
import EntityChipSet from '@/corvex/components/entity/entity-chip/entity-chip-set.view';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import type Entity from '@/corvex/models/entity.model';
import { getSelectedText } from '@/lib/helpers/helpers-text';
import { $, type AnyView, type Id } from '@/lib/mvc';
import MDCChip from '@/ui/mdc-chips/mdc-chip.view';
import { i18nElements } from './elements';

declare global {
  interface Window {
    /** That of the document that was set up last. */
    documentHighlighterController?: DocumentHighlighterController;
  }
}

/**
 * Keyed weakly by the document's root element, so an entry doesn't keep a removed root in memory.
 */
const running = new WeakMap<Element, Owner>();

function textsOf(id: Id): JQuery {
  const texts = (['text', 'title', 'summary'] as const).flatMap((type) => i18nElements(id, type));
  // A missing comment element becomes an empty array, which flat removes, so the jQuery set holds
  // only elements.
  return $([...texts, byId(`comment_${id}`) ?? []].flat());
}

/** Marks the terms of one document, in the place of its former marks. Answers how to mark its texts anew. */
export default function highlight(
  id: Id,
  root: HTMLElement,
  options: HighlighterOptions & { model: CapitalizedDocument },
): () => void {
  running.get(root)?.end();
  const owner = new Owner(ownerOf(root).signal);
  running.set(root, owner);

  const controller = new DocumentHighlighterController({ ...options, highlightEntities: true });
  window.documentHighlighterController = controller;
  $(root).data('highlighter-controller', controller);
  owner.onEnd(() => {
    // Binding it to nothing takes its marks away.
    controller.initHighlight({ textContainer: $() });
    controller.destroy();
    // Another document may have been set up since, and its controller must stay in place.
    if (window.documentHighlighterController === controller) delete window.documentHighlighterController;
  });

  const show = <Shown extends AnyView>(view: Shown, place: string, regionId: string) => {
    const target = root.querySelector<HTMLElement>(`.js-document-viewer${place}${id}`);
    void createView({ target, where: 'replace', view, regionId });
    owner.onEnd(() => view.destroy());
    return view;
  };
  const menu = show(
    new MarkNavigationMenu({ position: 'absolute' }),
    '__mark-menu--',
    `doc_viewer_nav_menu_${id}`,
  );
  const panel = new DocumentTermsPanel({ documentHighlighterController: controller });
  show(panel, '__highlight-panel--', `doc_viewer_highlights_panel_${id}`);
  const entities = new EntityChipSet({ collection: options.model.get('entities') });
  const goToChip = (event: Event) => {
    const { view } = (event as CustomEvent<{ view: { model: Entity } }>).detail;
    controller.trigger('goOnTerm', view.model);
  };
  show(entities, '-entities-', `js-document-viewer-entities-${id}`);
  // Listens on the view's own element, so the chips needn't be in the page yet: createView isn't
  // awaited.
  entities.el.addEventListener(MDCChip.strings.INTERACTION_EVENT, goToChip);

  const offerSelection = () => {
    // anchorNode is where the selection began, often a text node, hence its parent. Selections
    // begun outside a data-content-type element, or made while a mark is active, aren't offered.
    const selected = window.getSelection()?.anchorNode?.parentElement;
    if (!controller.activeMarkElement && selected?.closest('[data-content-type]'))
      controller._onSelectedText(getSelectedText());
  };
  root
    .querySelector('.doc_viewer_new')
    ?.addEventListener('mouseup', offerSelection, { signal: owner.signal });

  // textsOf is called at each marking, so elements that were drawn anew since the last one are
  // found.
  const mark = () => controller.initHighlight({ markNavigationMenu: menu, textContainer: textsOf(id) });
  mark();
  return mark;
}
