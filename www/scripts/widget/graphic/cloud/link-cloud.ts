/*
 * Builds the links of a tag cloud in the page and restyles them later; a subclass decides which
 * tags are drawn and when. It has to call addBox first, which empties the map of links and makes
 * the container, and then addTag for its tags. addTag appends a link, or restyles the one that the
 * map already holds for that id. Looks come from theme values read at construction, which dress
 * turns into inline styles together with the tag's level and colour.
 */
import { fetchAnswer } from '@classic/shell/io/ask';
import { colon } from '@/lib/helpers/formats';
import { T } from '@classic/shell/labels';
import { settings } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import type { CloudTag } from '@classic/widget/graphic/data';
import { add, runOn } from '@classic/widget/graphic/drawing';
import { evolutionOf, hintOf, levelOf, openTag } from './tags';

export interface CloudConfig<Data> extends GraphicConfig<Data> {
  /** A title line above it. */
  label?: string;
  /** The style that each tag begins with. */
  cssTag?: string;
  /**
   * The CSS white-space of a tag, 'nowrap' where none is given.
   */
  whiteSpace?: string;
  /** The address of the information icon, where it isn't that of the configuration. */
  imginfo?: string;
}

/**
 * The place in the list is the level, so only the whole levels 0 to 8 have a size.
 */
const FONT_SIZES = [100, 150, 200, 250, 300, 350, 400, 450, 500];
/**
 * A percentage for tags that carry no level; baseFontSize does not scale it.
 */
const WITHOUT_LEVEL = 40;

/** Without markup, which would be parsed anew for each of hundreds of tags. */
const addElement = (parent: Element, name: string, className?: string) =>
  parent.appendChild(Object.assign(document.createElement(name), className && { className }));

/** What the clouds of links share: their theme, their box and their tags. */
export abstract class LinkCloud<Data> extends AbstractGraphic<Data> {
  /** In percent, by level. */
  tagFontSize = FONT_SIZES.map((size) => (size * this.baseFontSize) / 20);
  /**
   * Only the boolean counts: the text 'true' leaves it off.
   */
  useRoundingTag = this.getThemingValue('useRoundingTag') === true;
  color = this.getThemingValue('color');
  border = this.getThemingValue('border');
  label?: string;
  cssTag: string;
  whiteSpace: string;
  jsFunc?: string;

  /**
   * An empty value is kept as such and leads to the font icon; only an absent one falls back to
   * the settings.
   */
  private readonly imginfo?: string;
  protected box?: HTMLElement;
  /** By the ids of their tags. */
  protected readonly links = new Map<string, HTMLElement>();

  constructor(cfg: CloudConfig<Data>) {
    super(cfg, 'TagCloud');
    this.label = cfg.label;
    this.imginfo = cfg.imginfo;
    this.cssTag = String(cfg.cssTag || this.getThemingValue('cssTag') || 'padding-right:15px;');
    this.whiteSpace = cfg.whiteSpace || 'nowrap';
  }

  getThemingValue(attribute: string) {
    return super.getThemingValue(attribute, undefined, this.type);
  }

  /** Appends a tag, or updates the one of its id. */
  addTag(tag: CloudTag): void {
    if (!this.box) return;
    // Ids are compared as text, so 7 and '7' are one tag. A tag without an id is not stored below
    // and is appended anew by each call.
    if (this.links.has(String(tag.id))) return this.updateForNodesProperties(tag);
    const entry = addElement(this.box, 'span', 'tag-cloud__entry');
    // The separator lives inside the entry that follows it, so it goes when that entry is removed.
    if (entry.previousSibling) this.addSeparator(entry);
    const link = addElement(entry, 'a', 'tagItem');
    addElement(link, 'span').append((tag.prefix ?? '') + tag.concept);
    this.dress(link, tag);
    const [hint, evolution] = [hintOf(tag), evolutionOf(tag)];
    if (hint) link.title = hint;
    if (evolution) addElement(link, 'i', evolution).setAttribute('aria-hidden', 'true');
    if (tag.id != null) this.links.set((link.id = String(tag.id)), link);
    if (tag.onclick || tag.tLink) link.setAttribute('href', '#');
    // jsFunc is read at the click, so a value set after the tag was added still counts.
    link.addEventListener('click', (event) => {
      event.preventDefault();
      openTag(tag, this.jsFunc, link, event);
    });
    if (tag.elink) this.addInformation(entry, tag);
  }

  /**
   * Changes colour and size alone, and does nothing for an id that has no link.
   */
  updateForNodesProperties(tag: CloudTag): void {
    const style = this.links.get(String(tag.id))?.style;
    const level = levelOf(tag);
    if (!style) return;
    // A tag at level 0 or below stays in place, small and red. The 20% is also the sign by which
    // the next update knows that it has to restore the colour.
    if (level !== undefined && level <= 0) {
      Object.assign(style, { fontSize: '20%', color: '#FF0000' });
      return;
    }
    // A tag that had faded comes back in its colour.
    if (tag.color || style.fontSize === '20%') style.color = this.colorOf(tag);
    if (level !== undefined) style.fontSize = this.sizeAt(level);
  }

  /** The query stays in the address. */
  protected async fetchData(url: string, signal: AbortSignal): Promise<Data | undefined> {
    return (await fetchAnswer<{ graphData?: Data }>(url, '', { signal })).YUIParam.graphData;
  }

  protected addBox(node: HTMLElement, background: string): HTMLElement {
    // The old links belong to the former box. If they stayed in the map, addTag would restyle them
    // and leave the new box without them.
    this.links.clear();
    this.box = add(
      node,
      html`<div id="tagcloud" class="widget-tag-cloud-content tag-cloud graphic-picture"></div>`,
    );
    this.box.style.backgroundColor = `#${background}`;
    return this.box;
  }

  private addSeparator(entry: HTMLElement): void {
    const separator = addElement(entry, 'span', 'tag-cloud__separator');
    separator.setAttribute('aria-hidden', 'true');
    separator.append('\u00A0');
    if (!this.useRoundingTag) addElement(separator, 'span').append('-');
    // The plain space gives the line a place to break, which the non-breaking ones do not.
    separator.append(' \u00A0');
  }

  /**
   * With a baseFontSize of 20, level 2 gives 200%. A level without an entry, such as 9 or 2.5,
   * gives an empty text, which removes the inline size.
   */
  private sizeAt(level: number): string {
    return level in this.tagFontSize ? `${this.tagFontSize[level]}%` : '';
  }

  /**
   * The tag's own colour wins. Otherwise the level picks from the palette and wraps round: level 7
   * in a palette of 5 takes index 2. Without a level the pick is random, so two calls may differ.
   */
  private colorOf(tag: CloudTag): string {
    const { length } = this.paletteCustom;
    const place = levelOf(tag) ?? Math.floor(Math.random() * length);
    return `#${tag.color || this.paletteCustom.at(place % length)}`;
  }

  private dress({ style }: HTMLElement, tag: CloudTag): void {
    const [level, color] = [levelOf(tag), this.colorOf(tag)];
    // With an ink the tag's colour becomes the ground behind the text; without one it colours the
    // text itself.
    const ink = this.color ? String(this.color) : this.useRoundingTag && '#FFF';
    // This replaces the whole inline style, so it has to come before the other assignments.
    style.cssText = this.cssTag;
    // On a ground of its own a text stands in the middle.
    if (ink) style.paddingLeft ||= style.paddingRight;
    Object.assign(style, ink ? { color: ink, backgroundColor: color, marginLeft: '3px' } : { color }, {
      fontSize: level === undefined ? `${WITHOUT_LEVEL}%` : this.sizeAt(level),
      borderRadius: '5px',
      fontFamily: this.baseFont,
      whiteSpace: this.whiteSpace,
    });
  }

  private addInformation(entry: HTMLElement, { concept, elink }: CloudTag): void {
    const imginfo = this.imginfo ?? settings.imgs.imginfo;
    const icon = imginfo
      ? html`<img src="${imginfo}" alt="" />`
      : html`<i class="icon-info" aria-hidden="true"></i>`;
    const label = `${T('graphic_information')}${colon()}${concept}`;
    const button = add(
      entry,
      html`<button type="button" class="tag-cloud__information" aria-label="${label}">${icon}</button>`,
    );
    button.addEventListener('click', (event) => runOn(button, elink, event));
  }
}
