/* The frame of a widget on a classic page: title, icons and content. */
import { T } from '@classic/shell/labels';
import { createNode } from '@classic/shell/markup/fragments';
import { createIconButton } from '@classic/shell/markup/icon-button';
import { isOn, settings, type Flag } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { findChart } from '@classic/widget/graphic/chart-picture';
import { getPortal } from './global-portal';
import type { qivSpaceWidget } from './space-widget';

declare module '@classic/shell/settings' {
  interface ClassicSettings {
    /** Charts can be shared. */
    QIV_FEATURE_SOCIAL?: Flag;
  }
}

function createMenuOpener(widget: qivSpaceWidget): HTMLElement | undefined {
  const { boxMenu } = getPortal();
  // A menu without commands gets no button. This is decided once, when the box is built.
  if (boxMenu.items.length === 0) return undefined;
  const opener = createIconButton(
    'icon-dots-vertical',
    T('space_item_open_menu'),
    (event) => {
      opener.focus();
      // Has to come before `toggleVisible`: the shared menu opens nothing without a widget, and
      // asks it for the ways to move.
      boxMenu.widget = widget;
      if (isOn(settings.QIV_FEATURE_SOCIAL))
        boxMenu.showItem('publish', findChart(widget.contentNode) !== null);
      boxMenu.toggleVisible(event);
    },
    'MySpace_menu',
  );
  opener.setAttribute('aria-haspopup', 'menu');
  // Without this, `SharedBoxMenu` wouldn't recognise a click on the button and would stay closed.
  boxMenu.openers.push(opener);
  return opener;
}

/** Gives the widget its box and its content element. */
export function buildBox(widget: qivSpaceWidget): HTMLElement {
  const { id, name, cfg } = widget;
  const box = createNode(
    html`<div id="Box_${id}" item_id="${id}" data-widget-type="${cfg.type}" class="MySpaceBox draggableBox">
      <div class="MySpaceBox_in SpaceItemBorder">
        <div class="MySpaceBox_header SpaceItemStyle MySpaceBox_grip space_title_0 clearfix">
          <div class="MySpace_minimize"></div>
          <div class="MySpace_title" role="heading" aria-level="2">${name}</div>
          <div class="MySpace_action MySpaceBox_icons"></div>
        </div>
        <div class="MySpaceBox_content SpaceItemBorder ${cfg.content_style}"></div>
      </div>
    </div>`,
  );
  // The selectors match the markup just above, so a class renamed there has to be renamed here as
  // well.
  const part = (selector: string) => box.querySelector<HTMLElement>(selector)!;
  const header = part('.MySpaceBox_header');
  header.addEventListener('mouseover', (event) => widget.showActions(event, header, true));
  header.addEventListener('mouseout', (event) => widget.showActions(event, header, false));
  part('.MySpace_minimize').append(
    createIconButton(
      'icon-angle-up',
      T('space_minimize_this_item'),
      () => widget.minimize(),
      'MySpaceBox_icons',
    ),
  );
  const actions = [widget.createRefreshButton(), createMenuOpener(widget)];
  // The menu button may be undefined, and `append` would write that into the box as text.
  part('.MySpace_action').append(...actions.filter((action) => action !== undefined));
  // Both elements are set before `foldBox`, which reads them from the widget and would silently do
  // nothing without them.
  widget.node = box;
  widget.contentNode = part('.MySpaceBox_content');
  foldBox(widget);
  getPortal().addDrag(box);
  return box;
}

/** Shows a box open or closed, as its widget says. The style sheet moves it there. */
export function foldBox({ node, contentNode, contOpened }: qivSpaceWidget): void {
  // Finds the button that `buildBox` put there. A widget that has no box yet is passed over
  // without an error.
  const minimiser = node?.querySelector('.MySpace_minimize > *');
  minimiser?.classList.toggle('MySpaceBox_mini', contOpened);
  minimiser?.classList.toggle('MySpaceBox_maxi', !contOpened);
  minimiser?.setAttribute('aria-expanded', String(contOpened));
  contentNode?.classList.toggle('MySpaceBox_content--closed', !contOpened);
}

/** The keyboard's focus and touch screens show the icons by the style sheet. */
export function showBoxActions(
  widget: qivSpaceWidget,
  event: MouseEvent,
  header: HTMLElement,
  show: boolean,
) {
  const portal = getPortal();
  // The menu is shared, so its being open isn't enough: it must be open for this very widget.
  const hasMenu = portal.boxMenu.isVisible() && portal.boxMenu.getItemId() === widget.id;
  // `mouseout` also fires when the pointer moves from the header onto something inside it, such as
  // from the title to an icon. `show` is false then, but the pointer is still within the header,
  // so the icons stay. They also stay while this box's menu is open.
  const isInUse = show || hasMenu || portal.pointInNode([event.pageX, event.pageY], header);
  header.classList.toggle('MySpaceBox_header--pointed', isInUse);
}
