/*
 * Lays out a header and a body, and stacks the sections in the body. Rendering applies the options
 * through the same setters that later change the panel. The title and the sections need the markup
 * of the template, so they can be set only after rendering.
 */
import { html } from '@/lib/html';
import UIView from '@/ui/UIView/UIView.view';
import type SideToolbarSection from './SideToolbarSection.view';

export interface SideToolbarOptions {
  title?: string;
  children?: SideToolbarSection[];
  colorStyle?: 'default' | 'transparent';
  /** Casts a shadow. */
  hasDepth?: boolean;
}

/** A panel beside the page, with sections. Passes on "child:select" of what they show. */
export default class SideToolbar extends UIView<SideToolbarOptions> {
  defaultOptions(): SideToolbarOptions {
    return { colorStyle: 'default', hasDepth: true };
  }

  className() {
    return 'sideToolbar';
  }

  template() {
    return html`<div class="sideToolbar_header"><h2 class="sideToolbar_title"></h2></div>
      <div class="sideToolbar_body"></div>`;
  }

  childViewTriggers() {
    // Triggers on the panel what a section triggers, with its arguments: a 7 chosen in a section
    // arrives as 7.
    return { 'child:select': 'child:select' };
  }

  // Drawing again would destroy its sections.
  render(): this {
    return this.isRendered() ? this : super.render();
  }

  onRender() {
    const { children = [], colorStyle, hasDepth, title = '' } = this.options;
    this.setColorStyle(colorStyle!);
    this.setHasDepth(hasDepth!);
    this.setTitle(title);
    for (const section of children) this.addChild(section);
  }

  setColorStyle(style: NonNullable<SideToolbarOptions['colorStyle']>): void {
    // The options hold the style now in use, so its class can be found and taken off; they must be
    // updated last.
    this.el.classList.remove(`sideToolbar--style-${this.options.colorStyle}`);
    this.el.classList.add(`sideToolbar--style-${style}`);
    this.options.colorStyle = style;
  }

  setHasDepth(hasDepth: boolean): void {
    this.el.classList.toggle('sideToolbar--depth-0', !hasDepth);
  }

  /** An empty title hides the header. */
  setTitle(title: string): void {
    this.$('.sideToolbar_title').text(title);
    this.$('.sideToolbar_header').toggleClass('hidden', !title);
  }

  addChild(section: SideToolbarSection): void {
    // The cid differs for each section, so each gets a name of its own.
    this.showChildViewInContainer(this.$('.sideToolbar_body'), section, `section-${section.cid}`);
  }
}
