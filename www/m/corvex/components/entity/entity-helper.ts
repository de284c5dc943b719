import { Consts } from '@/consts';
import EntityPopupViewerView from './entity-viewer/entity-popup-viewer.view';
import { displayDialog as openDialog, type DialogOptions } from '@/corvex/helpers/helpers-dialogs';
import EntityLinkType from '@/corvex/models/entity-link-type.model';
import type { default as Entity, EntityType } from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { htmlText } from '@/lib/html';
import { t } from '@/lib/i18n';
import confirmed from '@/ui/Dialog/confirmed';
import { lazy } from '@/lib/lazy';
import { parseId, type Id } from '@/lib/mvc';
import { isTouchOnly } from '@/lib/screen';
import { mainChannel, ventChannel } from '@/message-channels';
import popupProxy from '@/ui/popups/popup-proxy';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import type RelationsListHelper from './entity-drop-downs/entities-relations-list-helper';

/* What other screens open about an entity. */

interface HoverCardOptions {
  entity?: Entity;
  /** For an entity that a text names, without its id. */
  entityName?: string;
  menu: {
    anchorElement: HTMLElement;
    /** Only a pointer that goes elsewhere closes it, and no press. */
    noBackdropDismiss?: boolean;
  };
}

const DIALOGS = {
  score: {
    title: 'main:entity.completeness.title',
    view: lazy(() => import('./entity-completeness/entity-completeness-dialog.view')),
  },
  pages: {
    title: 'main:entity.pages.title',
    view: lazy(() => import('./entity-pages/entity-pages-editor.view')),
  },
};
const loadWizard = lazy(() => import('./entity-configuration-dialog/entity-configuration-dialog.view'));

/** How long the pointer may take from the anchor to its card. */
const WAY = 400;

let closeFormer = () => {};

function openEntity({ entity: { id } }: { entity: { id?: Id | null } }): void {
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    absolute: true,
    route: [Consts.TYPE_ENTITY],
    ids: { [Consts.TYPE_ENTITY]: id },
  });
}

/** Shows what is known of an entity beside an element to which the reader points. */
export function displayPopupViewer({ entity, entityName, menu: options }: HoverCardOptions): void {
  const { anchorElement } = options;
  closeFormer();
  const model = entity?.id ? entity : undefined;
  const view = new EntityPopupViewerView({
    model,
    entityName: model ? undefined : (entityName ?? entity?.get('title')),
    openEntityFunction: openEntity,
  });
  // The pointer may come to rest there while the user writes a comment.
  const menu = {
    ...options,
    contentClass: 'entity-popup-viewer',
    keepsFocus: true,
    floatingWindow: true,
  };
  const popup = popupProxy({ menu, view, behavior: 'desktop' });
  const close = () => {
    if (!popup.isDestroyed()) popup.destroy();
  };
  closeFormer = close;

  // A pointer that goes elsewhere never leaves the card.
  let timer: ReturnType<typeof setTimeout> | undefined;
  const startLeaving = () => {
    timer = setTimeout(close, WAY);
  };
  // A finger leaves what it has pressed at once; it closes the card by a press beside it.
  if (!isTouchOnly()) anchorElement.addEventListener('mouseleave', startLeaving);
  view.el.addEventListener('mouseenter', () => clearTimeout(timer));
  popup.on('destroy', () => {
    clearTimeout(timer);
    anchorElement.removeEventListener('mouseleave', startLeaving);
  });
  popup.listenTo(view, 'resize', () => (anchorElement.isConnected ? popup.autoPosition() : close()));
  // No pointer leaves a word whose text has been replaced meanwhile.
  popup.listenToDom(document, 'pointerover', ({ target }) => {
    if (!anchorElement.isConnected && !view.el.contains(target as Node)) close();
  });
  popup.listenTo(ventChannel, Events.STATES_UPDATE_AFTER_NAVIGATE, close);
  // A classic page has closed the document.
  popup.listenTo(mainChannel, 'states:leave', close);
}

/** Opens one of the dialogs about an entity. */
export async function displayDialog(
  name: keyof typeof DIALOGS,
  model: Entity,
  viewOptions: object = {},
  dialogOptions: DialogOptions = {},
) {
  const { title, view } = DIALOGS[name];
  return openDialog(t(title), view, { ...viewOptions, model }, dialogOptions);
}

/** Lets the user add, rename and delete the pages of an entity. */
export async function displayEditPages(entity: Entity) {
  return displayDialog('pages', entity, {}, { createAcceptCancelActions: true });
}

/** Opens the wizard for an entity, which may be a new one; its dialog calls `success` once the entity is saved. */
export async function displayEditWizard(
  model: Entity,
  { focusField, ...options }: Pick<DialogOptions, 'success'> & { focusField?: string } = {},
) {
  const isNew = model.isNew();
  return openDialog(
    t(`main:entity.wizard.title.${isNew ? 'create' : 'edit'}`),
    loadWizard,
    { model, focusField },
    {
      createAcceptCancelActions: true,
      persistent: true,
      customActionButton: isNew && { label: t('main:entity.wizard.title.back'), callback: 'back' },
      ...options,
    },
  );
}

interface RelationTypeRecord {
  label: string;
  fromEntityType: EntityType;
  toEntityType: EntityType;
}

/** Adds a type of relations between two types of entities, and offers it in a drop-down. */
export async function displayAddRelation(
  { label, fromEntityType: fromType, toEntityType: toType }: RelationTypeRecord,
  { relationsLisHelper }: { relationsLisHelper: RelationsListHelper },
): Promise<void> {
  const nameOf = (type: string) => t(`main:entity.entity-types.${type}`);
  const text = 'main:entity.wizard.Relation.addType';
  const values = { label, from: nameOf(toType), to: nameOf(fromType) };
  const question = {
    title: t(text),
    message: htmlText(`${text}Message`, values),
    confirmLabel: t('main:common.add'),
  };
  if (!(await confirmed(question))) return;
  // It is read from the entity at hand to the chosen one.
  const model = new EntityLinkType({ title: label, fromType: toType, toType: fromType });
  const saving = mainChannel.request('store:entityLinkType:create', { model });
  void saving.fail(() => SnackBarModule().error(t('main:entity.admin.flash.save-error')));
  void saving.done((answer) => {
    const _key = parseId((answer as { '@id'?: string })['@id']) ?? label;
    relationsLisHelper.addToDataSource({
      _key: String(_key),
      label,
      fromType: toType,
      toType: fromType,
      prefix: '',
      suffix: '',
      relationType: 'isOf',
    });
  });
}
