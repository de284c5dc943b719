import { html } from '@/lib/html';
import type { AnyView } from '@/lib/mvc';
import UIView from '@/ui/UIView/UIView.view';
import SideToolbarChildrenHeaderView, { type HeaderOptions } from './SideToolbarChildrenHeader.view';

export interface SideToolbarSectionOptions extends HeaderOptions {
  childView?: AnyView;
}

/** A part of a side toolbar, whose title can open and close it. */
export default class SideToolbarSection extends UIView<SideToolbarSectionOptions> {
  className() {
    return 'sideToolbarSection';
  }

  regions() {
    return { header: '.sideToolbarSection_header_container', body: '.sideToolbarSection_body_container' };
  }

  template() {
    return html`<div class="sideToolbarSection_header_container"></div>
      <div class="sideToolbarSection_body_container"></div>`;
  }

  childViewEvents() {
    return { open: 'openOrClose' };
  }

  childViewTriggers() {
    return { 'child:select': 'child:select' };
  }

  onBeforeRender() {
    // Drawing again would destroy the view that the options hold.
    if (this.isRendered()) this.detachChildView('body');
  }

  onRender() {
    const { childView: _, ...header } = this.options;
    if (header.title) this.showChildView('header', new SideToolbarChildrenHeaderView(header));
    this.openOrClose(Boolean(header.show));
  }

  /** The content is drawn when it is first seen, and kept. */
  openOrClose(open: boolean): void {
    const { childView } = this.options;
    this.options.show = open;
    (this.getChildView('header') as SideToolbarChildrenHeaderView | undefined)?.showState(open);
    if (open && childView && !this.getChildView('body')) this.showChildView('body', childView);
    this.$('.sideToolbarSection_body_container').toggleClass('hidden', !open);
  }
}
