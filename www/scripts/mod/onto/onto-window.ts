import { createStateView } from '@classic/bridges/state-view';
import { createViewFullScreen, createViewMDCDialog } from '@classic/bridges/views';
import { showInformDialog } from '@classic/dialogs/messages';
import { localization, T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { pageView } from '@classic/page/page-view';
import { settings } from '@classic/shell/settings';
import { Consts } from '@/consts';
import { Events } from '@/events';
import { html } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';
import { showsEntries } from './opener';

/** One region, so that each of these views takes the place of the one before. */
const REGION = { module: 'corvex', regionId: 'diff_section_create_entity' };

/** The bridge tells of its failures. */
const told = () => {};

const backLabel = () => localization.find(`${settings.CURRENT_MODULE}_module_name`) ?? T('bridge_back');

function showWizard(viewOptions: object, isNew: boolean): void {
  createViewMDCDialog({
    ...REGION,
    viewPath: 'entity/entity-configuration-dialog/entity-configuration-dialog.view',
    viewOptions,
    title: T(isNew ? 'onto_entity_new' : 'onto_entity_edit'),
    dialogOptions: {
      createAcceptCancelActions: true,
      persistent: true,
      customActionButton: isNew && { label: T('onto_entity_back'), callback: 'back' },
      success: () => showsEntries(settings.CURRENT_MODULE) && pageView.reload(),
    },
  }).catch(told);
}

/** Over the panes, with a way back to them. */
function showOver(viewPath: string, viewOptions: object): void {
  const onRender = (view: AnyView) => {
    const back = createNode(
      html`<button type="button" class="mdc-button onto-back">
        <i class="icon-arrow-left" aria-hidden="true"></i>${backLabel()}
      </button>`,
    );
    back.addEventListener('click', () => view.trigger(Events.VIEW_CANCEL));
    view.el.parentElement?.before(back);
  };
  createViewFullScreen({ ...REGION, viewPath, viewOptions, onRender }).catch(told);
}

/** My space has a breadcrumb of its own; from any other module a link leads back. */
function showEntityState(id: string | number): void {
  const absolute = settings.CURRENT_MODULE !== 'space';
  createStateView({
    type: 'TYPE_ENTITY',
    ids: { [Consts.TYPE_ENTITY]: id },
    absolute,
    breadcrumbBackLabel: absolute && backLabel(),
  });
}

/** Opens an entity in the front-end's screens. Callers that have no id give any other text. */
export function showOntoWin(
  uri: string,
  concept: string,
  mode: string,
  id?: string | number | null,
  className?: string,
): void {
  const viewOptions = { uri, entityType: className, entityName: concept };
  switch (mode) {
    case 'new':
      return showWizard({ uri, entityType: className }, true);
    // What an analysis has just added to the knowledge base.
    case 'newnlyz':
    case 'edit':
      return showWizard(viewOptions, false);
    case 'graph':
      return showOver('entity/entity-viewer/entity-graph.view', viewOptions);
    case 'view':
      return id && Number.parseInt(String(id), 10)
        ? showEntityState(id)
        : showOver('entity/entity-viewer/entity-viewer.view', viewOptions);
    default:
      showInformDialog(html`${mode} not yet implemented`);
  }
}
