import { createComponent } from '@classic/bridges/components';
import { whenStarted } from '@classic/bridges/front-end';
import { createView } from '@classic/bridges/views';
import { tellFailure } from '@classic/dialogs/tell-failure';
import { change } from '@classic/shell/io/ask';
import { asHtml, showFragment } from '@classic/shell/markup/fragments';
import { byId } from '@classic/shell/nodes';
import type CapitalizedDocument from '@/corvex/models/documents/capitalized-document.model';
import { lazy } from '@/lib/lazy';
import type { Id } from '@/lib/mvc';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel } from '@/message-channels';
import { isCurrent, lifeOf } from './elements';
import { refusalTeller } from './lines/refusal';
import { refreshLine } from './list-link';

/* The sections that a document is filed in, and its tags. */

const loadSections = lazy(() => import('@/corvex/state-modules/modules/rubriques/rubriques'));
const loadDialog = lazy(() => import('@/corvex/state-modules/modules/rubriques/rubriques-dialog-controller'));

export const sectionIdsOf = (model: CapitalizedDocument) => model.get('rubriques').map(({ id }) => id!);

async function sectionDialog() {
  const [{ useRubriquesDialog }] = await Promise.all([loadDialog(), loadSections(), whenStarted()]);
  return useRubriquesDialog();
}

export function displayRubriques(model: CapitalizedDocument): void {
  const canEdit = model.hasEditRights();
  void createComponent({
    target: `section_${model.id}_selected`,
    where: 'replace',
    module: 'corvex',
    component: 'rubrique/rubrique-chip',
    componentName: 'DocumentRubriqueChips',
    componentOptions: {
      propValues: {
        // With their names they show at once.
        rubriques: model.get('rubriques').map((section) => ({ id: section.id, name: section.get('name') })),
        rubriquesIds: sectionIdsOf(model),
        documentId: model.id,
        size: '12px',
        dense: true,
        clickable: canEdit,
        removable: canEdit,
      },
    },
  });
}

/** The dialog in which sections are ticked follows the document that is read. */
export function updateRubriqueDialogData(model: CapitalizedDocument): void {
  const documentId = model.id!;
  sectionDialog()
    .then(
      (dialog) =>
        isCurrent(documentId) &&
        dialog.updateDialogData({ documentId, tickedRubriques: sectionIdsOf(model) }),
    )
    .catch(console.warn);
}

export function setDialogIsFetchingData(documentId: Id): void {
  sectionDialog()
    .then((dialog) => isCurrent(documentId) && dialog.setDialogIsFetchingData({ documentId }))
    .catch(console.warn);
}

const readSections = (id: Id, useCache: boolean) =>
  mainChannel.request('store:capitalized-document:getItem', { id, useCache, withRubrique: true });

/** The way to the dialog for a document that has no chip to press. The store tells of a failure. */
export function chooseSections(documentId: Id): void {
  openLate(Promise.all([sectionDialog(), readSections(documentId, true)]), ([dialog, model]) =>
    dialog.showDialog({ documentId, tickedRubriques: sectionIdsOf(model) }),
  ).catch(console.warn);
}

export function updateRubriques(id: Id): void {
  const life = lifeOf(id);
  void readSections(id, false).done((model) => life.hasEnded || displayRubriques(model));
}

export function saveSections(id: Id, values: string): void {
  change('diff.saveSections', { values, id_art: id })
    .then(() => refreshLine(id, 'id_rub'))
    .catch(refusalTeller(id));
}

export function displayHashtags({ id }: CapitalizedDocument): void {
  void createView({
    target: byId(`hashtags_${id}`),
    where: 'replace',
    regionId: `hashtags_${id}_view`,
    viewPath: 'corvex/components/autocomplete-list/views/document-tag/document-hashtag-list.view',
    // The window for choosing them stays open while he goes from document to document.
    viewOptions: { documentId: id, needFetching: false, floatingWindow: true },
  });
}

/** The view of the hashtags follows the document's model. */
export function onHashtagsChange(id: Id): void {
  // While the user adds one after the other, an answer would take away the one that is being saved.
  if (byId(`hashtags_${id}`)?.contains(document.activeElement)) return;
  void mainChannel.request('store:capitalized-document:getItem', { id, with_tags: true, useCache: false });
}

export const tagFormOf = (id: Id) => `#tag_form_${id}`;

/** False when the tags can't be sent. */
export function saveTags(id: Id): boolean {
  if (window.HT_DynamicList?.checkAllList(tagFormOf(id)) === false) return false;
  const block = byId(`tag_container_${id}`);
  change('main.saveTags', { editing: 0, id_art: id }, { form: { id: `tag_form_${id}` } })
    .then((answer) => block && showFragment(block, asHtml(answer.html)))
    .catch(tellFailure);
  return true;
}
