import { html } from '@/lib/html';
import { asHtml, createNode, showFragment, type Markup } from '@classic/shell/markup/fragments';

export interface TabOptions {
  label: Markup;
  content?: Markup;
  /** What callers know it by; the number of tabs before it when not given. */
  idTab?: string | number;
  id?: string | number;
  disabled?: boolean;
  /** The query that "ajax.php" answers with its content. */
  url?: string | false;
  /** Content that is there isn't asked for again. */
  cacheData?: boolean;
  /** `url` is an address to open: in a new window when `target` is "_blank". */
  simpleUrl?: boolean;
  target?: string;
}

let count = 0;

/** One tab: its label in the strip, and its panel. */
export class Tab {
  readonly node: HTMLElement;
  readonly labelNode: HTMLElement;
  readonly panel: HTMLElement;

  constructor(private readonly options: TabOptions) {
    const id = `qiv-tab-${++count}`;
    this.node = createNode(
      html`<div id="${id}" class="qivTab mat-tab-label" role="tab" tabindex="-1" aria-selected="false">
        <span class="mat-tab-label-text"></span>
      </div>`,
    );
    this.labelNode = this.node.querySelector('span')!;
    this.panel = createNode(
      html`<div class="qivTabPanel" role="tabpanel" aria-labelledby="${id}" hidden></div>`,
    );
    this.set('label', options.label);
    this.set('disabled', options.disabled);
  }

  /** Its name for the server's scripts. */
  get panelNode(): HTMLElement {
    return this.panel;
  }

  get<Name extends keyof TabOptions>(name: Name): TabOptions[Name] {
    return this.options[name];
  }

  set<Name extends keyof TabOptions>(name: Name, value: TabOptions[Name]): void {
    const { options } = this;
    options[name] = value;
    if (name === 'label') showFragment(this.labelNode, asHtml(options.label));
    if (name === 'content') showFragment(this.panel, asHtml(options.content));
    if (name === 'disabled') this.node.setAttribute('aria-disabled', String(Boolean(value)));
  }

  markSelected(isSelected: boolean): void {
    this.node.setAttribute('aria-selected', String(isSelected));
    this.node.classList.toggle('selected', isSelected);
    this.node.classList.toggle('mdc-tab--active', isSelected);
    this.node.querySelector('.mdc-tab-indicator')?.classList.toggle('mdc-tab-indicator--active', isSelected);
    this.panel.hidden = !isSelected;
  }
}
