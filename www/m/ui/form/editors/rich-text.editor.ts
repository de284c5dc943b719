import type Squire from 'squire-rte';
import { cleanHtml, html, safeUrl } from '@/lib/html';
import { t } from '@/lib/i18n';
import NestedEditor from '../nested-editor';
import { registerEditor } from '../registry';

interface RichTextSchema {
  /** Offers links, too. */
  addLinkButtons?: boolean;
}

interface Tool {
  icon: string;
  /** The element by which the text shows that the tool is in use. */
  tag: string;
  apply(area: Squire): unknown;
  remove(area: Squire): unknown;
}

const TOOLS: Record<string, Tool> = {
  bold: { icon: 'bold', tag: 'B', apply: (area) => area.bold(), remove: (area) => area.removeBold() },
  italic: { icon: 'italic', tag: 'I', apply: (area) => area.italic(), remove: (area) => area.removeItalic() },
  underline: {
    icon: 'underline',
    tag: 'U',
    apply: (area) => area.underline(),
    remove: (area) => area.removeUnderline(),
  },
  list: {
    icon: 'list',
    tag: 'UL',
    apply: (area) => area.makeUnorderedList(),
    remove: (area) => area.removeList(),
  },
  numbers: {
    icon: 'list-numbers',
    tag: 'OL',
    apply: (area) => area.makeOrderedList(),
    remove: (area) => area.removeList(),
  },
};

/** An address as people type it. */
const toAddress = (text: string) => safeUrl(/^[\w+.-]+:/.test(text) ? text : `https://${text}`);

/** A text with emphasis, lists and links; its value is markup. */
export default class RichTextEditor extends NestedEditor<string, RichTextSchema> {
  declare private area?: Squire;

  initialize() {
    super.initialize();
    this.on('before:render before:destroy', () => {
      this.area?.destroy();
      this.area = undefined;
    });
  }

  className() {
    return 'rich-text form-control';
  }

  events() {
    return {
      // The text keeps its selection.
      'mousedown .rich-text__tools button': (event: JQuery.MouseDownEvent) => event.preventDefault(),
      'click [data-tool]': 'onTool',
      'click .js-link': 'onLink',
      'keydown .js-address': 'onAddressKey',
    };
  }

  template() {
    const label = (name: string) => t(`main:rich-text.${name}`);
    return html`<div class="rich-text__tools" role="toolbar" aria-label="${label('tools')}">
        ${Object.entries(TOOLS).map(
          ([name, { icon }]) =>
            html`<button
              type="button"
              data-tool="${name}"
              title="${label(name)}"
              aria-label="${label(name)}"
              aria-pressed="false"
            >
              <i class="icon-${icon}"></i>
            </button>`,
        )}
        ${
          this.schema.addLinkButtons &&
          html`<button type="button" class="js-link" title="${label('link')}" aria-label="${label('link')}">
              <i class="icon-link"></i>
            </button>
            <input
              class="js-address"
              placeholder="${label('address')}"
              aria-label="${label('address')}"
              hidden
            />`
        }
      </div>
      <div class="rich-text__area" role="textbox" aria-multiline="true" contenteditable="true"></div>`;
  }

  onRender() {
    // Most forms have no such field: its library comes with the first one.
    this.prepareArea().catch(console.error);
  }

  focus(): void {
    this.areaElement().focus();
  }

  onTool({ currentTarget }: JQuery.ClickEvent): void {
    const { apply, remove, tag } = TOOLS[(currentTarget as HTMLElement).dataset.tool!]!;
    if (!this.area) return;
    if (this.area.hasFormat(tag)) remove(this.area);
    else apply(this.area);
    this.area.focus();
  }

  /** Takes a link away, or asks where it leads. */
  onLink(): void {
    if (this.area?.hasFormat('A')) {
      this.area.removeLink();
      return;
    }
    const input = this.addressInput();
    input.hidden = !input.hidden;
    if (!input.hidden) input.focus();
  }

  onAddressKey(event: JQuery.KeyDownEvent): void {
    if (event.key !== 'Enter' && event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    const input = this.addressInput();
    const address = input.value.trim() && toAddress(input.value.trim());
    if (event.key === 'Enter' && address) this.area?.makeLink(address);
    input.value = '';
    input.hidden = true;
    this.area?.focus();
  }

  protected accept(value: unknown): string {
    return typeof value === 'string' ? value : '';
  }

  protected showValue(): void {
    const markup = cleanHtml(this.current).text;
    if (this.area) this.area.setHTML(markup);
    else this.areaElement().innerHTML = markup;
  }

  private async prepareArea(): Promise<void> {
    const { default: SquireEditor } = await import('squire-rte');
    if (this.isDestroyed() || this.area) return;
    const area = new SquireEditor(this.areaElement(), {
      blockTag: 'P',
      sanitizeToDOMFragment: (markup) =>
        document.createRange().createContextualFragment(cleanHtml(markup).text),
    });
    area.setHTML(cleanHtml(this.current).text);
    area.addEventListener('input', () => this.change(this.readArea()));
    area.addEventListener('pathChange', () => this.showTools());
    this.area = area;
  }

  /** A text without any character is no text. */
  private readArea(): string {
    return this.areaElement().textContent.trim() ? this.area!.getHTML() : '';
  }

  private showTools(): void {
    for (const button of this.el.querySelectorAll<HTMLElement>('[data-tool]')) {
      button.ariaPressed = String(this.area!.hasFormat(TOOLS[button.dataset.tool!]!.tag));
    }
  }

  private areaElement(): HTMLElement {
    return this.el.querySelector('.rich-text__area')!;
  }

  private addressInput(): HTMLInputElement {
    return this.el.querySelector('.js-address')!;
  }
}

registerEditor('RichText', RichTextEditor);

declare module '@/ui/form/schema' {
  interface EditorSchemas {
    RichText: RichTextSchema;
  }
}
