import type { Core, NodeSingular } from 'cytoscape';
import addMenus from 'cytoscape-cxtmenu';
import { Consts } from '@/consts';
import cytoscape from '@/corvex/components/graph/graph-image-wrapper';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { mainChannel, ventChannel } from '@/message-channels';

cytoscape.use(addMenus);

/** Leads to the entity of a node. */
export function openNode(node: NodeSingular): void {
  const [, id] = node.id().split('/');
  if (!id) return;
  void mainChannel.request('store:entity:getItem', { id }).done(() => {
    ventChannel.trigger(Events.STATES_NAVIGATE, {
      absolute: true,
      route: [Consts.TYPE_ENTITY],
      ids: { [Consts.TYPE_ENTITY]: id },
    });
  });
}

export const nodeCommands = [
  {
    icon: 'icon-export',
    text: 'main:entity.graph.open',
    select: openNode,
  },
];

/** Offers what can be done with a node around it: to the right mouse button, or to a finger that stays on it. */
export function runPlugin({ graph }: { graph?: Core }): void {
  (graph as Core & { cxtmenu(options: object): unknown }).cxtmenu({
    selector: 'node',
    menuRadius: () => 64,
    fillColor: 'rgb(20 41 47 / 88%)',
    activeFillColor: '#0b5d6e',
    itemTextShadowColor: 'transparent',
    minSpotlightRadius: 16,
    maxSpotlightRadius: 30,
    openMenuEvents: 'cxttapstart taphold',
    commands: nodeCommands.map(({ icon, text, select }) => ({
      content: html`<i class="${icon}"></i><br />${t(text)}`.text,
      select,
    })),
  });
}
