import { cleanForEditing } from '@classic/shell/markup/outside';
import { html } from '@/lib/html';
import '@/ui/rich-text/document-tools';
import type { Jodit } from '@/ui/rich-text/jodit';
import { findPopup } from '@/lib/popups';
import RichText from '@/ui/rich-text/rich-text';
import { findingPlugin } from './finding';
import type { EditorPlugin } from './plugin';
import { imageServerPlugin } from './image-server/image-server';
import { TextCleanerPlugin } from './text-cleaner/text-cleaner';
import { languagePack, type PluginTexts } from './texts';

export interface EditorSettings {
  language: string;
  /** The least height of the text, in pixels. */
  area_height: number;
  document_base_url: string;
  /** The rows of tools: names with "," between them, and "|" between groups. */
  rows: string[];
  body_class?: string;
  /** Paths of the functions that store a picture and clean the text. */
  fn_qiv_mm_storage_server?: string;
  text_cleaner_function?: string;
  /** False has the picture dialog write attributes instead of a style. */
  inline_styles?: boolean;
  /** A script that defines ready pictures, and the name of the global in which it does. */
  external_image_list_url?: string;
  external_image_list?: string;
}

interface InstanceOptions extends EditorSettings {
  value: string;
  /** Where the paths of callbacks begin, before the page's globals: these may be another document's by now. */
  scope?: object;
}

export type Place = ReturnType<Jodit['history']['snapshot']['make']>;

type CallbackName = 'fn_qiv_mm_storage_server' | 'text_cleaner_function';

const PLUGINS: EditorPlugin[] = [imageServerPlugin, TextCleanerPlugin, findingPlugin];

/** The library takes addresses alone: the sheet for paper would hold on the screen too. */
const pageSheets = () =>
  Array.from(
    document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]:not([media="print"])'),
    ({ href }) => href,
  );

/** The editing library in its frame, under the names that the document view and our plug-ins call. */
export default class EditorInstance {
  readonly id: string;
  readonly editorId: string;
  readonly texts: PluginTexts;
  readonly jodit: Jodit;
  private readonly text: RichText;

  constructor(
    element: HTMLElement,
    readonly settings: InstanceOptions,
  ) {
    this.id = this.editorId = element.id;
    this.texts = languagePack(settings.language);
    const buttons = settings.rows.join(',\n,').split(',');
    const controls = Object.assign({}, ...PLUGINS.map((plugin) => plugin.controls(this)));
    this.text = new RichText(element, {
      value: settings.value,
      tools: [],
      clean: cleanForEditing,
      label: this.texts.area,
      settings: {
        language: settings.language,
        buttons,
        controls: {
          ...controls,
          // Without their lists of variants the second row fits.
          find: { list: false },
          ul: { list: false },
          ol: { list: false },
          unlink: { icon: 'unlink', tooltip: 'Unlink', command: 'unlink' },
          // It compares the size with the numbers of its entries, and would show 15 as chosen.
          fontsize: { isActive: () => false },
        },
        toolbarAdaptive: false,
        globalFullSize: false,
        minHeight: settings.area_height,
        iframe: true,
        iframeTitle: html`${this.texts.area}`.text,
        iframeBaseUrl: html`${new URL(settings.document_base_url || '.', document.baseURI).href}`.text,
        iframeCSSLinks: pageSheets(),
        iframeStyle: `body{min-height:${settings.area_height}px}`,
        disablePlugins: buttons.includes('imageqivserver') ? ['imageProperties'] : [],
      },
    });
    this.jodit = this.text.jodit;
    Object.assign(this.iframeElement, { id: `${this.id}_ifr`, title: this.texts.area, tabIndex: 0 });
    const { documentElement, body } = this.getDoc();
    documentElement.classList.add('rich-editor-page');
    body.classList.add('reading');
    if (settings.body_class) body.classList.add(settings.body_class);
    for (const plugin of PLUGINS) plugin.init(this);
    // A question may have opened meanwhile, such as about the text that was open before.
    const popup = findPopup();
    if (!popup || popup.contains(this.jodit.container)) this.text.focus();
  }

  get iframeElement(): HTMLIFrameElement {
    return this.jodit.iframe!;
  }

  get isDestroyed(): boolean {
    return this.jodit.isInDestruct;
  }

  getDoc(): Document {
    return this.jodit.ed;
  }

  getContent(): string {
    return this.text.getValue();
  }

  /** One step that can be undone. An answer that comes after the editor has closed changes nothing. */
  setContent(markup: string): void {
    if (!this.isDestroyed) this.text.replaceValue(markup);
  }

  /** At the caret, or over what is selected. */
  insertContent(markup: string): void {
    this.text.insert(markup);
  }

  execCommand(command: string, value?: unknown): void {
    this.jodit.execCommand(command, false, value);
  }

  /** Runs the function that a setting names by its path; without one the answer is undefined. */
  execCallback(setting: CallbackName, ...values: unknown[]): unknown {
    const path = this.settings[setting]?.split('.') ?? [];
    const { scope = {} } = this.settings;
    let holder: unknown;
    let found: unknown = path[0] && path[0] in scope ? scope : window;
    for (const name of path) [holder, found] = [found, found ? Reflect.get(found, name) : undefined];
    return typeof found === 'function' ? Reflect.apply(found, holder, values) : undefined;
  }

  /** Notes where the caret is before a dialog takes the focus; the answer puts it back. */
  keepSelection(): () => void {
    const { selection } = this.jodit;
    const range = selection.isInsideArea ? selection.range.cloneRange() : undefined;
    return () => {
      this.text.focus();
      if (range) selection.selectRange(range);
    };
  }

  /** Where the user is in the text, for an editor that takes the place of this one. */
  getPlace(): Place {
    return this.jodit.history.snapshot.make();
  }

  /** In the same text, which this editor holds by now. */
  goToPlace(place: Place): void {
    this.jodit.history.snapshot.restoreOnlySelection(place);
  }

  destroy(): void {
    this.text.destroy();
  }
}

export type { EditorInstance };
