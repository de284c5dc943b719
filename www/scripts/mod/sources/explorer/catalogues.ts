import { createView, pendingViews } from '@classic/bridges/views';
import { all, byId, type NodeOrSelector } from '@classic/shell/nodes';
import {
  getCairnelMenuId,
  NO_SERVER,
  type CatalogueOptions,
  type Steering,
} from '@/corvex/helpers/source-catalogue';
import type { AnyView, Id } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';

export const LIST_ID = 'SourcesBrowserList';

const regionOf = (serverId: Id) => `source-store${serverId}`;

/** The server whose catalogue was asked for last: one that comes later than that stays hidden. */
let wanted: Id | undefined;

/** Makes the catalogue of a server, before the list or another element. It ends with the pane. */
export function buildCairnelMenu(
  options: CatalogueOptions = {},
  target: NodeOrSelector = `#${LIST_ID}`,
): Promise<AnyView> | false {
  const serverId = options.serverId || NO_SERVER;
  return createView({
    target,
    where: 'before',
    regionId: regionOf(serverId),
    cssClass: 'source-store-inner',
    viewPath: 'source/source-store-iframe/source-store.view',
    viewOptions: { ...options, serverId },
    onRender: () => options.hidden || showOnly(wanted ?? serverId),
  });
}

function showOnly(serverId: Id): void {
  for (const catalogue of all('.cairnel-menu'))
    catalogue.classList.toggle('hidden', catalogue.id !== getCairnelMenuId(serverId));
}

export interface FocusOptions extends CatalogueOptions {
  /** Where a catalogue that is there already goes; a new one opens at `url`. */
  navigate?: Steering;
}

/** Shows the catalogue of one server in the place of the others. The bridge tells of a failure. */
export async function focusCairnelMenu({ navigate, ...options }: FocusOptions = {}): Promise<boolean> {
  const serverId = options.serverId || NO_SERVER;
  wanted = serverId;
  showOnly(serverId);
  const underWay: Promise<AnyView> | undefined = pendingViews[regionOf(serverId)];
  try {
    if (underWay === undefined && !byId(getCairnelMenuId(serverId)))
      return Boolean(await buildCairnelMenu(options));
    await underWay;
  } catch {
    return false;
  }
  if (navigate && !options.isOrbelle) ventChannel.trigger('sourceStore:navigate', { ...navigate, serverId });
  return true;
}
