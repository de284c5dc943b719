/*
 * Draws a button from a model of props and keeps it up to date. Attributes fill the props, and the
 * computed ones derive the look, the tab index and the class list from them. Before mounting, the
 * inner elements are found or made, everything is drawn once, and then handlers are bound that
 * redraw only the part whose prop changed. The drawing methods rely on $refs, so prepareMarkup has
 * to come before them. DOM events are passed on as events of the view, some only while the button
 * is actionable.
 */
import type { AnyCollection, AnyModel } from '@/lib/mvc';
import type { Computed } from '@/ui/core/widget-state';
import ZELKTooltipComponent from '@/ui/zelk/core/tooltip-component';
import { fontSize, readProps, replaceClasses } from '@/ui/zelk/utils/markup';

/**
 * The props from design to the end are derived by zelkComputed; to change them, set the ones that
 * they depend on.
 */
export interface BtnProps {
  label: string;
  icon: string;
  'icon-right': string;
  color: string;
  textColor: string;
  /** A named size or a CSS length. */
  size: string;
  type: string;
  round: boolean;
  rounded: boolean;
  flat: boolean;
  outline: boolean;
  unelevated: boolean;
  dense: boolean;
  noCaps: boolean;
  stack: boolean;
  'no-wrap': boolean;
  disable: boolean;
  tooltip: string;
  loading: boolean;
  design: 'flat' | 'outline' | 'unelevated' | 'standard';
  isRound: boolean;
  isActionable: boolean;
  computeTabIndex: number;
  /** The size of the text, which the whole button follows. */
  style: string;
  classes: string[];
}

/** Attributes and the props that they set: texts by their value, flags by being there. */
const TEXTS = ['label', 'icon', 'icon-right', 'color', ['text-color', 'textColor'], 'size'] as const;
/**
 * In a pair the attribute comes first and the prop second, so no-caps sets noCaps; a single string
 * is the name of both.
 */
const FLAGS = [
  'round',
  'rounded',
  'flat',
  'outline',
  'unelevated',
  'dense',
  ['no-caps', 'noCaps'],
  'stack',
  'no-wrap',
  'disable',
] as const;

/**
 * The end of a press is told even if the button was disabled after mousedown, so a listener that
 * began something there can finish it.
 */
const ALWAYS = ['mouseup', 'touchend'];
const WHILE_ACTIONABLE = ['click', 'mouseenter', 'mouseleave', 'mousedown', 'touchstart'];

/**
 * With the colour primary, a flat button gets text-primary and a standard one bg-primary and
 * text-white. A text colour wins over either text class, and without any colour the list is empty.
 */
function colorClasses({ color, textColor, design }: BtnProps): string[] {
  const text = textColor && `text-${textColor}`;
  if (!color) return text ? [text] : [];
  if (design === 'flat' || design === 'outline') return [text || `text-${color}`];
  return [`bg-${color}`, text || 'text-white'];
}

function part(name: string): HTMLElement {
  const element = document.createElement('div');
  element.toggleAttribute(name);
  return element;
}

/** The in-house button, made of an element with `zelk-btn`. */
export class ZELKBtn<O extends object = object, M = AnyModel, C = AnyCollection> extends ZELKTooltipComponent<
  BtnProps,
  O,
  M,
  C
> {
  tagName() {
    return 'button';
  }

  /**
   * The type is button because a button element without a type submits the form around it.
   */
  zelkDefaults(): BtnProps {
    return {
      label: '',
      icon: '',
      'icon-right': '',
      color: '',
      textColor: '',
      size: '',
      type: 'button',
      round: false,
      rounded: false,
      flat: false,
      outline: false,
      unelevated: false,
      dense: false,
      noCaps: false,
      stack: false,
      'no-wrap': false,
      disable: false,
      tooltip: '',
      loading: false,
      design: 'standard',
      isRound: false,
      isActionable: true,
      computeTabIndex: 0,
      style: '',
      classes: [],
    };
  }

  /**
   * The values build on each other: disable or loading changes isActionable, which in turn changes
   * computeTabIndex and classes. Whatever a get reads is named in its depends, so extend both
   * together.
   */
  zelkComputed(): Computed<BtnProps> {
    return {
      design: {
        depends: ['flat', 'outline', 'unelevated'],
        // The first match wins: a button with both flat and outline is flat.
        get: (props) =>
          (['flat', 'outline', 'unelevated'] as const).find((name) => props[name]) ?? 'standard',
      },
      isRound: { depends: ['round'], get: ({ round }) => round },
      isActionable: { depends: ['disable', 'loading'], get: ({ disable, loading }) => !disable && !loading },
      computeTabIndex: { depends: ['isActionable'], get: ({ isActionable }) => (isActionable ? 0 : -1) },
      style: { depends: ['size'], get: ({ size }) => fontSize(size) },
      classes: {
        depends: [
          'color',
          'textColor',
          'design',
          'isRound',
          'isActionable',
          'disable',
          'dense',
          'rounded',
          'noCaps',
        ],
        // Conditions that don't hold leave false, which the filter drops. The entry for actionable
        // holds three names in one string, which must be split before it reaches classList, since
        // that throws at a space.
        get: (props) =>
          [
            ...colorClasses(props),
            `zelk-btn--${props.design}`,
            `zelk-btn--${props.isRound ? 'round' : 'rectangle'}`,
            props.isActionable && 'zelk-btn--actionable zelk-focusable zelk-hoverable',
            props.disable && 'disabled',
            props.dense && 'zelk-btn--dense',
            props.rounded && 'zelk-btn--rounded',
            props.noCaps && 'zelk-btn--no-uppercase',
          ].filter((name) => name !== false),
      },
    };
  }

  /**
   * The type is added only if the template has one; an empty value here would displace the
   * default.
   */
  zelkData(): Partial<BtnProps> {
    const type = this.el.getAttribute('type');
    return { ...readProps<BtnProps>(this.el, TEXTS, FLAGS), ...(type ? { type } : {}) };
  }

  /**
   * The listeners ask for isActionable at the moment of the event, so a change of disable or
   * loading counts at once and nothing has to be bound again.
   */
  onCreated() {
    this.el.classList.add('zelk-btn');
    for (const type of ALWAYS) this.el.addEventListener(type, (event) => this.triggerMethod(type, event));
    for (const type of WHILE_ACTIONABLE) {
      this.el.addEventListener(type, (event) => {
        if (this.getProp('isActionable')) this.triggerMethod(type, event);
      });
    }
    this.showTooltipInFocus();
  }

  onBeforeMounted() {
    // Comes before prepareMarkup, which moves every child that is still in the button into its
    // content.
    this.takeTooltip(this.getProp('tooltip'));
    this.prepareMarkup();
    this.drawClasses([]);
    this.drawState();
    this.drawIcon('icon');
    this.drawIcon('icon-right');

    const props = this.zelkModel_;
    // Another render comes through here again; without this, each handler would be bound twice.
    props.off(null, null, this);
    props.on(
      'change:classes',
      (_props: unknown, _now: unknown, before: string[]) => this.drawClasses(before),
      this,
    );
    props.on('change:style change:loading change:stack change:computeTabIndex', this.drawState, this);
    props.on('change:label', this.drawLabel, this);
    for (const name of ['icon', 'icon-right'] as const) {
      props.on(
        `change:${name}`,
        (_props: unknown, _now: unknown, before: string) => this.drawIcon(name, before),
        this,
      );
    }
  }

  onMouseenter() {
    this.showTooltip();
  }

  /**
   * The name is set only if the button has neither a label nor an aria-label from the template, so
   * it never replaces a given one.
   */
  setTooltip(content?: HTMLElement | null): void {
    super.setTooltip(content);
    // An icon alone has no name that could be read out.
    const name = content?.textContent.trim();
    if (name && !this.getProp('label') && !this.el.hasAttribute('aria-label')) {
      this.el.setAttribute('aria-label', name);
    }
  }

  /** Finds the inner elements, or makes them around what the template wrote. */
  private prepareMarkup(): void {
    // Only a direct child counts. After the first render this finds the element made then, so the
    // content isn't wrapped twice.
    let content = this.el.querySelector<HTMLElement>(':scope > [zelk-btn-content]');
    if (!content) {
      content = part('zelk-btn-content');
      // The children are moved before the content itself is appended, so it cannot be among them.
      content.append(...this.el.childNodes);
      this.el.append(content);
    }
    content.classList.add('zelk-btn__content');
    if (!this.el.querySelector(':scope > .q-focus-helper')) {
      const helper = document.createElement('div');
      helper.className = 'q-focus-helper';
      helper.tabIndex = -1;
      this.el.prepend(helper);
    }
    let label = this.el.querySelector<HTMLElement>('[zelk-btn-label]');
    if (!label) {
      label = part('zelk-btn-label');
      content.append(label);
    }
    label.classList.toggle('text-overflow', this.getProp('no-wrap'));
    Object.assign(this.$refs, { content, label });
    // With an empty label prop, the text that a template wrote into its own zelk-btn-label stays.
    if (this.getProp('label')) this.drawLabel();
    if (!this.el.hasAttribute('type')) this.el.setAttribute('type', this.getProp('type'));
  }

  private drawLabel(): void {
    // Set as text, so a label such as "<i>" is shown as written and never becomes markup.
    this.$refs.label!.textContent = this.getProp('label');
  }

  /**
   * Removes only the names of the previous list, so classes from the template, such as "mine" in
   * the test, survive.
   */
  private drawClasses(before: string[]): void {
    replaceClasses(this.el, before, this.getProp('classes'));
  }

  private drawState(): void {
    const { style, loading, stack, disable, computeTabIndex } = this.zelkModel_.values;
    this.el.style.fontSize = style;
    this.el.classList.toggle('zelk-btn--loading', loading);
    // When a state ends its attribute is removed, not set to "false".
    for (const [name, isSet] of Object.entries({ 'aria-busy': loading, 'aria-disabled': disable })) {
      if (isSet) this.el.setAttribute(name, 'true');
      else this.el.removeAttribute(name);
    }
    this.el.tabIndex = computeTabIndex;
    this.$refs.content!.classList.toggle('zelk-btn__content--stack', stack);
  }

  /**
   * An empty name removes the icon, an existing icon only swaps its class, and otherwise one is
   * made. From plus to check, icon-plus goes and icon-check comes on the same element.
   */
  private drawIcon(side: 'icon' | 'icon-right', before = ''): void {
    const reference = side === 'icon' ? 'icon' : 'iconRight';
    const name = this.getProp(side);
    let icon = this.$refs[reference];
    if (!name) {
      icon?.remove();
      // Without clearing the reference, the next name would restyle the removed element and
      // nothing would show.
      this.$refs[reference] = undefined;
      return;
    }
    if (icon) {
      replaceClasses(icon, [`icon-${before}`], [`icon-${name}`]);
      return;
    }
    icon = document.createElement('i');
    icon.className = `icon icon-${name}`;
    // A round or stacked button has no label beside the icon, so the class for that side is left
    // out.
    if (!this.getProp('isRound') && !this.getProp('stack')) {
      icon.classList.add(side === 'icon' ? 'on-left' : 'on-right');
    }
    // The left icon goes before everything in the content and the right one after it, the label
    // included.
    if (side === 'icon') this.$refs.content!.prepend(icon);
    else this.$refs.content!.append(icon);
    this.$refs[reference] = icon;
  }
}
