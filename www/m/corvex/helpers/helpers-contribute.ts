import type Dashboard from '@/corvex/models/dashboard.model';
import { getQivConfigValue } from '@/lib/helpers/helpers-config';
import { canGoToContribute } from '@/lib/helpers/helpers-rights';
import { lazy } from '@/lib/lazy';
import type { AnyView, View } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';

const loadButton = lazy(() => import('@/corvex/components/contribute/contribute-button/contribute-button'));

type Host = AnyView & Pick<View, 'getRegion' | 'showChildView' | 'whileAlive'>;

/** Whether the platform offers contributions on topics and entities at all. */
export const arePagesOpenToContributions = (): boolean =>
  Boolean(getQivConfigValue('contribute', 'contributeEntities'));

/** What a contribution from this page is tied to. An entity's own pages leave the button to its header. */
function originOf(page: Dashboard) {
  const { identifier, parentId } = page.attributes;
  if (identifier === 'area_entity') return { entityId: parentId };
  return !identifier || identifier === 'area' ? { dashboardId: page.id } : undefined;
}

function isOnPaper({ options }: Host): boolean {
  const isSet = (mode: string) => Boolean(Reflect.get(options, mode));
  return isSet('printMode') || isSet('pdfExportMode') || Boolean(mainChannel.request('states:isInPrintMode'));
}

/** Fills a region with the button by which readers add to a topic or an entity's area, if they may. */
export function displayContributeButton(parentView: Host, regionName: string, page?: Dashboard): void {
  if (parentView.isDestroyed()) return;
  parentView.getRegion(regionName).empty();
  if (!page?.get('contributeAllow') || !canGoToContribute() || !arePagesOpenToContributions()) return;
  const origin = originOf(page);
  if (!origin || isOnPaper(parentView)) return;
  const options = {
    ...origin,
    useDefaultRubrique: page.get('contributeUseDefaultRubrique'),
    useDefaultStatus: page.get('contributeUseDefaultStatus'),
  };
  const show = (Button: Awaited<ReturnType<typeof loadButton>>) =>
    parentView.showChildView(regionName, new Button(options));
  parentView.whileAlive(loadButton()).then(show, console.error);
}

declare module '@/lib/server-config' {
  interface ServerConfig {
    'contribute.contributeEntities': boolean;
  }
}
