import { createView } from '@classic/bridges/views';
import { createNode } from '@classic/shell/markup/fragments';
import { byId, one, whenPresent } from '@classic/shell/nodes';
import { ownerOf, removeNode } from '@classic/shell/owner';
import { html } from '@/lib/html';

/** An element that shows one of the front-end's views of my space, once it is in the page. */
function createHost(className: string, view: string, regionId: string): HTMLElement {
  const host = createNode(html`<div class="${className}"></div>`);
  const show = () =>
    void createView({
      target: host,
      where: 'replace',
      module: 'corvex',
      component: 'mod-space',
      view,
      regionId,
    });
  whenPresent(host, show, ownerOf(host).signal);
  return host;
}

/** Switches a page of boxes between its content and the view in which it is set up. */
export class SpaceSetup {
  readonly spaceArea: HTMLElement | null;
  /** The panel of the tab that the page stands in. */
  readonly container: HTMLElement | null;

  constructor(readonly areaId: string | number) {
    this.spaceArea = byId(`myarea${areaId}`);
    this.container =
      this.spaceArea?.closest<HTMLElement>('[role="tabpanel"]') ?? this.spaceArea?.parentElement ?? null;
  }

  build(): void {
    this.spaceArea?.toggleAttribute('hidden');
    const open = one('.customize');
    if (open) removeNode(open);
    else this.container?.prepend(createHost('customize', 'customize', 'customize_view'));
  }
}

export class SpaceConfigBar {
  createConfigBar(): HTMLElement {
    return createHost('dashboard-config-bar', 'navbar', 'configBar_view');
  }
}
