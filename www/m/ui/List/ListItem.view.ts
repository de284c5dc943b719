/*
 * Draws one row of a list and keeps it in step with its options. The setters for content and look
 * store their value in the options and write it to the row; onRender replays the stored values, so
 * a setter may come before the first render and its value outlasts a redraw. Whether the row can
 * be clicked or deleted lives in a separate state whose changes redraw just that part. Presses
 * pass through one method, which checks that state, starts the ripple and reports the click.
 */
import { Consts } from '@/consts';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import IconButton from '@/ui/Button/IconButton.view';
import { div } from '@/ui/core/div';
import { showMarkup, type Markup } from '@/ui/core/markup';
import { makePressable } from '@/ui/core/press';
import { WidgetState } from '@/ui/core/widget-state';
import FontIcon from '@/ui/Icon/FontIcon.view';
import CircleRipple from '@/ui/internal/CircleRipple.view';
import type RichTooltip from '@/ui/Tooltip/RichTooltip.view';
import UIView from '@/ui/UIView/UIView.view';

export interface ListItemOptions {
  primaryText?: string | null;
  primaryHtml?: Markup;
  primaryBottomText?: string | null;
  /** Beside the main text, such as a count. */
  primaryAsideText?: string | null;
  leftContent?: Markup;
  rightContent?: Markup;
  /** A mark on a line that runs through the list, in place of the left content. */
  metroline?: 'stop' | 'station' | null;
  metrolineColor?: string | null;
  selected?: boolean;
  dense?: boolean;
  clickable?: boolean;
  deletable?: boolean;
  onClick?(event: MouseEvent): void;
}

interface ListItemState {
  clickable: boolean;
  /** Shows a button that deletes the item. */
  deletable: boolean;
}

/**
 * Attributes a template may put on a line, and the class that each one brings.
 */
const LINES = {
  'md-line': 'mat-line',
  'md-multiline-2': 'mat-multiline-2',
  'md-multiline-3': 'mat-multiline-3',
};
const WITH_AVATAR: unknown[] = [Consts.TYPE_DASHBOARD, Consts.TYPE_NEWSLETTER];

/**
 * A row that code creates. Triggers "click" with the DOM event, and "deleted" with itself. A subclass may have a
 * template of its own, which is completed as the row's markup.
 */
export default class ListItem<
  O extends ListItemOptions = ListItemOptions,
  M extends AnyModel = AnyModel,
  C = AnyCollection,
> extends UIView<O, ListItemState, M, C> {
  /**
   * Declared only: a real field would be set up after the base constructor and could wipe what
   * preinitialize has put there.
   */
  declare componentModel: WidgetState<ListItemState>;
  declare private tooltip?: RichTooltip;
  declare private ripple?: CircleRipple;

  /**
   * The state must exist before initialize, which listens to it. Called without options, a row is
   * clickable and not deletable.
   */
  preinitialize({ clickable = true, deletable = false }: ListItemOptions = {}) {
    this.componentModel = new WidgetState({ clickable, deletable });
  }

  className() {
    return 'listItem';
  }

  ui(): Record<string, string> {
    return { leftContent: '.listItem_leftContent' };
  }

  template(): unknown {
    return html`<div class="listItem_inner js-listItem_inner">
      <div class="listItem_leftContent"></div>
      <div class="listItem_content js-listItem_content">
        <span class="listItem_primary"></span>
        <span class="listItem_aside"></span>
        <div class="listItem_bottom"></div>
      </div>
      <div class="listItem_rightContent"></div>
    </div>`;
  }

  initialize() {
    this.listenTo(this.componentModel, 'change:clickable', this.drawClickable);
    this.listenTo(this.componentModel, 'change:deletable', this.drawDeletable);
    // On the element itself, which stays when its content is drawn again, so each listener is
    // added once.
    this.el.addEventListener('click', (event) => this.press(event));
    this.el.addEventListener('mouseenter', () => this.onMouseEnter());
  }

  bindUIElements(): this {
    // Comes first, so that the lookups of the base class and the setters in onRender find the
    // completed markup.
    this.normalizeUiTemplate();
    return super.bindUIElements();
  }

  onBeforeRender() {
    if (!this.isRendered()) return;
    // The old ripple sits in markup that is about to be replaced; without this the next press
    // would start it there, out of sight.
    this.ripple = undefined;
    if (this.hasRegion('rightActionRegion')) this.removeRegion('rightActionRegion');
    // Drawing again would destroy it.
    if (this.tooltip) this.detachChildView('tooltip');
  }

  onRender() {
    const { options } = this;
    this.setDense(Boolean(options.dense));
    // Text and markup share one place. If both are given, the markup is written last and stays.
    if (options.primaryText != null) this.fill('primary', options.primaryText);
    if (options.primaryHtml != null) this.setPrimaryHtml(options.primaryHtml);
    if (options.primaryBottomText != null) this.setprimaryBottomText(options.primaryBottomText);
    if (options.primaryAsideText != null) this.setPrimaryAsideText(options.primaryAsideText);
    if (options.leftContent != null) this.setLeftContent(options.leftContent);
    // After the left content, because the marks go into the same place and replace it.
    if (options.metroline) this.setMetroline(options.metroline);
    if (options.metrolineColor) this.setMetrolineColor(options.metrolineColor);
    if (options.rightContent != null) this.setRightContent(options.rightContent);
    this.setSelected(Boolean(options.selected));
    this.drawDeletable();
    this.drawClickable();
    if (this.tooltip) this.setTooltip(this.tooltip);
  }

  /** For subclasses, as the next one: a row is complete once it is drawn. */
  onAttach(): void {}

  /** The pointer has come. */
  onMouseEnter(): void {}

  setOnClick(onClick: O['onClick']): void {
    this.options.onClick = onClick;
  }

  setPrimaryHtml(content: Markup): void {
    this.options.primaryHtml = content;
    this.fill('primary', content, true);
  }

  setprimaryBottomText(text: string | null): void {
    this.options.primaryBottomText = text;
    this.fill('bottom', text);
  }

  setPrimaryAsideText(text: string | null): void {
    this.options.primaryAsideText = text;
    this.fill('aside', text);
  }

  setLeftContent(content: Markup): void {
    this.options.leftContent = content;
    this.fill('leftContent', content, true);
  }

  setRightContent(content: Markup): void {
    this.options.rightContent = content;
    this.fill('rightContent', content, true);
  }

  /**
   * Sets all three classes on every call, so a change from stop to station leaves no trace of the
   * stop. Any other value, null among them, clears them.
   */
  setMetroline(mark: ListItemOptions['metroline']): void {
    this.options.metroline = mark;
    const { classList } = this.el;
    const isMarked = mark === 'stop' || mark === 'station';
    classList.toggle('listItem--metroline', isMarked);
    classList.toggle('listItem--metrolineStop', mark === 'stop');
    classList.toggle('listItem--metrolineStation', mark === 'station');
    if (isMarked) {
      const marks = html`<div class="listItem_metrolineStop"></div>
        <div class="listItem_metrolineLine"></div>`;
      this.fill('leftContent', marks, true);
    }
  }

  setMetrolineColor(color: string | null): void {
    this.options.metrolineColor = color;
    // A null removes the property again.
    this.el.style.setProperty('--metroline', color);
  }

  setSelected(selected: boolean): void {
    this.options.selected = selected;
    this.el.classList.toggle('selected', selected);
    if (selected) this.el.setAttribute('aria-current', 'true');
    else this.el.removeAttribute('aria-current');
  }

  setDense(dense: boolean): void {
    this.options.dense = dense;
    this.el.classList.toggle('dense', dense);
  }

  setTooltip(tooltip: RichTooltip): void {
    // Kept so that a later render, which detaches it first, can show it again.
    this.tooltip = tooltip;
    this.el.classList.add('richTooltip_relativeWrapper');
    this.showChildViewInContainer(this.el, tooltip, 'tooltip');
    // It is often made only when the pointer has come.
    if (this.el.matches(':hover')) tooltip.computePosition();
  }

  /** Makes a row of whatever a subclass writes. */
  private normalizeUiTemplate(): void {
    // Wraps only what is missing, so the row's own template passes through unwrapped. A subclass
    // that writes an avatar and two p elements gets an inner wrapper with the avatar first and
    // then a content box holding both.
    const { el } = this;
    let inner = el.querySelector('.js-listItem_inner');
    if (!inner) {
      inner = div('js-listItem_inner listItem_inner', ...el.children);
      el.append(inner);
    }
    let content = inner.querySelector('.js-listItem_content');
    if (!content) {
      const parts = [...inner.children].filter((part) => !part.hasAttribute('md-list-avatar'));
      content = div('listItem_content js-listItem_content', ...parts);
      inner.append(content);
      if (WITH_AVATAR.includes(this.model?.get('type'))) content.classList.add('row', 'items-center');
    }
    for (const [attribute, className] of Object.entries(LINES)) {
      for (const line of content.querySelectorAll(`[${attribute}]`)) line.classList.add(className);
    }
  }

  private fill(part: string, content: Markup, isMarkup = false): void {
    // Before the first render, or in a template without such a place, nothing is written; the
    // option stored by the setter waits for the next render.
    const place = this.isRendered() && this.el.querySelector(`.listItem_${part}`);
    if (!place) return;
    // What is given as text is not parsed, so tags in it show as characters; null empties the
    // place.
    if (isMarkup) showMarkup(place, content);
    else place.textContent = content as string;
  }

  private drawClickable(): void {
    if (this.get('clickable')) {
      makePressable(this.el);
      this.el.removeAttribute('aria-disabled');
    } else {
      // The row can no longer be reached by Tab; clicks still arrive, and press turns them down.
      this.el.removeAttribute('tabindex');
      this.el.setAttribute('aria-disabled', 'true');
    }
  }

  private drawDeletable(): void {
    if (!this.isRendered()) return;
    const deletable = this.get('deletable')!;
    this.el.classList.toggle('listItem--withRightAction', deletable);
    let place = this.el.querySelector<HTMLElement>('.listItem_rightAction');
    // A row that was never deletable gets neither the place nor a region.
    if (!place && !deletable) return;
    if (!place) {
      place = div('listItem_rightAction');
      this.el.querySelector('.js-listItem_inner')!.append(place);
      this.addRegion('rightActionRegion', { el: place });
    }
    place.classList.toggle('hidden', !deletable);
    if (!deletable) return;
    const button = new IconButton({
      icon: new FontIcon({ iconName: 'cancel-1' }),
      size: 'small',
      attr: { 'aria-label': t('main:common.delete') },
    });
    button.on('click', (event: MouseEvent) => {
      // The button lies inside the row, whose click listener would otherwise report a press as
      // well.
      event.stopPropagation();
      // A List answers by taking the row out and destroying it, so nothing should touch the row
      // after this.
      this.triggerMethod('deleted', this);
    });
    this.showChildView('rightActionRegion', button);
  }

  private press(event: MouseEvent): void {
    if (!this.get('clickable')) return;
    // Made at the first press and used again until the row is drawn anew.
    this.ripple ??= this.addRipple();
    this.ripple.startRipple(event);
    this.triggerMethod('click', event);
  }

  private addRipple(): CircleRipple {
    const container = div('ripple_container js-listItem-rippleContainer');
    this.el.append(div('listItem_rippleWrapper', container));
    const ripple = new CircleRipple();
    this.showChildViewInContainer(container, ripple);
    return ripple;
  }
}
