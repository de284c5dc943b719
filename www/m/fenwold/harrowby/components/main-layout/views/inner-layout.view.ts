import { Events } from '@/events';
import { html } from '@/lib/html';
import { View, type AnyView } from '@/lib/mvc';
import { mainChannel, ventChannel } from '@/message-channels';

type Area = 'left' | 'main' | 'child' | 'right';

/** Holds the views of the states: the main one, the columns beside it, and a state that shows inside its parent. */
export default class InnerLayoutView extends View {
  className() {
    return 'inner-layout';
  }

  regions() {
    return {
      left: '.inner-layout__left',
      main: '.inner-layout__main',
      child: '.inner-layout__child',
      right: '.inner-layout__right',
    };
  }

  initialize() {
    const display = (area: Area) => (view?: AnyView) => this.display(area, view);
    this.listenTo(ventChannel, Events.STATES_DISPLAY_INNER_LAYOUT_LEFT_VIEW, display('left'));
    this.listenTo(ventChannel, Events.STATES_DISPLAY_INNER_LAYOUT_RIGHT_VIEW, display('right'));
    this.listenTo(ventChannel, Events.HIDE_INNER_LAYOUT_RIGHT, display('right'));
    this.listenTo(ventChannel, Events.STATES_DISPLAY_CHILD_VIEW, display('child'));
    this.listenTo(ventChannel, Events.STATES_DISPLAY_INNER_LAYOUT_MAIN_VIEW, (view?: AnyView) => {
      this.display('child');
      this.display('main', view);
    });
    this.listenTo(mainChannel, 'application:toggleEditMode', () => {
      this.updateLeftView().catch(console.error);
    });
  }

  template() {
    return html`<aside class="inner-layout__left"></aside>
      <div class="inner-layout__main"></div>
      <div class="inner-layout__child"></div>
      <aside class="inner-layout__right"></aside>`;
  }

  /** Whoever begins to configure the portal, or ends it, gets the state's left column for it at once. */
  private async updateLeftView(): Promise<void> {
    // The application itself hears of the new mode too.
    await Promise.resolve();
    const left = await mainChannel.request('states:getCurrentModule')?.loadLeftView();
    if (this.isDestroyed()) left?.destroy();
    else this.display('left', left);
  }

  private display(area: Area, view?: AnyView): void {
    if (view) this.showChildView(area, view);
    else this.getRegion(area).empty();
  }
}
