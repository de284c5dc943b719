import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import { loadClassicUnits } from '@/corvex/helpers/classic-controller';
import { loadScreen } from '@/corvex/helpers/screens';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { t } from '@/lib/i18n';
import { hasModule, loadModule } from '@/lib/modules';
import { mainChannel, ventChannel } from '@/message-channels';
import FontIcon from '@/ui/Icon/FontIcon.view';
import { makePressable } from '@/ui/core/press';

interface EntityHelper {
  displayPopupViewer(options: {
    entity: Entity;
    entityName: string;
    menu: { anchorElement: HTMLElement };
  }): void;
  displayEditWizard(entity: Entity): void;
}

const HELPER = 'corvex/components/entity/entity-helper';
const HOVER_TIME = 500;

/** Whether the application can show a state; inside a classic page that page does it. */
export const canShow = (type: TypeName) =>
  App.isInKORVANEContext() || type in (mainChannel.request('states:getRoutingDefinitionGraph') ?? {});

export const canEditEntities = () => hasModule('corvex/components/entity/entity-wizard/entity-wizard.view');

export async function openEntityWizard(entity: Entity): Promise<void> {
  const helper = await loadScreen<EntityHelper>(HELPER);
  helper?.displayEditWizard(entity);
}

export const findEntity = (title: string, success: (entity: Entity) => void) =>
  // The store tells of a failure.
  void mainChannel.request('store:entity:getItemByName', { title, success }).catch(() => undefined);

export function goToEntity({ id }: Entity): void {
  ventChannel.trigger(Events.STATES_NAVIGATE, {
    route: [Consts.TYPE_ENTITY],
    ids: { [Consts.TYPE_ENTITY]: id },
  });
}

/** Opens an entity inside a classic page, which knows it by its kind and its name. */
export async function showClassicEntity(
  kind: string,
  name: string,
  id: string,
  entityType: string,
): Promise<void> {
  await loadClassicUnits('QivObject', 'qivNlyzStatic');
  window.showMyDialogOnto?.(kind, name, 'view', 'false', id, entityType);
}

/** The link behind an entity's mark. */
export function createEntityLink(entity: Entity, rootType: string): HTMLElement | undefined {
  if (!canShow(Consts.TYPE_ENTITY)) return undefined;
  const name = entity.get('link') ?? entity.getName();
  const [kind, entityType] = [entity.getType(), entity.get('entityType')];
  const { el } = new FontIcon({
    iconName: 'export',
    styleType: 'primary',
    attributes: {
      rootType,
      categorie: `o_${kind}.${entityType}`,
      termValue: name,
      title: t('main:document-highlighter.tooltip'),
      role: 'link',
    },
  });
  el.classList.add('ontology-link');
  makePressable(el);
  el.addEventListener('click', (event) => {
    event.stopPropagation();
    event.preventDefault();
    if (App.isInKORVANEContext()) {
      showClassicEntity(kind, name, 'qivdialogOntogestion', entityType).catch(console.error);
    } else findEntity(name, goToEntity);
  });
  return el;
}

/** Shows what is known of an entity while the pointer rests on its mark. */
export function addHoverCard(mark: HTMLElement, entity: Entity): void {
  if (!hasModule(HELPER)) return;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const open = async () => {
    const { displayPopupViewer } = await loadModule<EntityHelper>(HELPER);
    const entityName = entity.get('link') ?? entity.getName();
    // The card would cover the menu of a mark.
    const isMenuOpen = document.querySelector('mark.active') !== null;
    if (mark.isConnected && !isMenuOpen)
      displayPopupViewer({ entity, entityName, menu: { anchorElement: mark } });
  };
  mark.addEventListener('mouseenter', () => {
    clearTimeout(timer);
    timer = setTimeout(() => void open().catch(console.error), HOVER_TIME);
  });
  mark.addEventListener('mouseleave', () => clearTimeout(timer));
}

declare global {
  interface Window {
    /** Opens an entity in the screens of the classic pages. */
    showMyDialogOnto?(
      kind: string,
      name: string,
      mode: 'view',
      submit: 'false',
      id: string,
      entityType: string,
    ): void;
  }
}
