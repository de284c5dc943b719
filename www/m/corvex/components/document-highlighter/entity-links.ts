import App from '@/app';
import { Consts, type TypeName } from '@/consts';
import type Entity from '@/corvex/models/entity.model';
import { Events } from '@/events';
import { loadClassicUnit } from '@/lib/classic';
import { t } from '@/lib/i18n';
import { lazy } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';
import { mainChannel, ventChannel } from '@/message-channels';
import { makePressable } from '@/ui/core/press';

const loadHelper = lazy(() => import('@/corvex/components/entity/entity-helper'));

const HOVER_TIME = 500;

/** Whether the application can show a state; inside a classic page that page does it. */
export const canShow = (type: TypeName) =>
  App.isInKORVANEContext() || type in (mainChannel.request('states:getRoutingDefinitionGraph') ?? {});

export async function openEntityWizard(entity: Entity): Promise<void> {
  await openLate(loadHelper(), (helper) => helper.displayEditWizard(entity));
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
  const { showMyDialogOnto } = await loadClassicUnit('qivNlyzStatic');
  showMyDialogOnto(kind, name, 'view', 'false', id, entityType);
}

/** Makes the links behind the marks of an entity, of which a text may have thousands. */
export function entityLinkMaker(entity: Entity, rootType: string): (() => HTMLElement) | undefined {
  if (!canShow(Consts.TYPE_ENTITY)) return undefined;
  const name = entity.get('link') ?? entity.getName();
  const [kind, entityType] = [entity.getType(), entity.get('entityType')];
  const original = document.createElement('i');
  const attributes = {
    class: 'icon icon-export ontology-link',
    rootType,
    categorie: `o_${kind}.${entityType}`,
    termValue: name,
    title: t('main:document-highlighter.tooltip'),
    role: 'link',
  };
  for (const [key, value] of Object.entries(attributes)) original.setAttribute(key, value);
  const follow = (event: Event) => {
    event.stopPropagation();
    event.preventDefault();
    if (App.isInKORVANEContext()) {
      showClassicEntity(kind, name, 'qivdialogOntogestion', entityType).catch(console.error);
    } else findEntity(name, goToEntity);
  };
  return () => {
    const link = original.cloneNode() as HTMLElement;
    makePressable(link);
    link.addEventListener('click', follow);
    return link;
  };
}

/** Shows what is known of an entity while the pointer rests on its mark. */
export function addHoverCard(mark: HTMLElement, entity: Entity): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const open = async () => {
    const { displayPopupViewer } = await loadHelper();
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
