import DOMPurify, { type Config } from 'dompurify';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { View } from '@/lib/mvc';

interface PageOptions {
  /** Shows the marks that the server leaves where a template is wrong. */
  showErrors?: boolean;
}

/** The width for which newsletters are laid out. */
const WIDTH = 800;

/** Less than that is a phone: there the page takes the width that it has, as in a phone's mail, and can be read. */
const PHONE = 480;

/** A newsletter's page without anything that runs or submits. Its links open beside it; those of its summary stay. */
function previewPage(markup: string, { showErrors }: PageOptions = {}): string {
  const settings = { WHOLE_DOCUMENT: true, RETURN_DOM: true, FORBID_TAGS: ['form'] } satisfies Config;
  const page = DOMPurify.sanitize(markup, settings) as HTMLElement;
  for (const link of page.querySelectorAll('a')) {
    const address = link.getAttribute('href') ?? '';
    const isInside = link.closest('.summary') !== null && address.startsWith('#');
    // A bare anchor would be read against the address of the page around the frame.
    if (isInside) link.setAttribute('href', `about:srcdoc${address}`);
    link.setAttribute('target', isInside ? '' : '_blank');
    link.setAttribute('rel', 'noopener noreferrer');
  }
  for (const mark of page.querySelectorAll<HTMLElement>('.template-error')) {
    mark.style.display = showErrors ? 'revert' : 'none';
  }
  return `<!doctype html>${page.outerHTML}`;
}

/** Shows a newsletter in a frame where no script runs, made smaller where there is no room for its width. */
export default class PreviewFrameView extends View {
  className() {
    return 'newsletter-frame';
  }

  template() {
    // Its own origin lets it show the platform's pictures, and is harmless without scripts.
    return html`<iframe
      class="wizard-preview-inner"
      sandbox="allow-same-origin allow-popups allow-popups-to-escape-sandbox"
      title="${t('korvane:newsletter-wizard.preview-title')}"
    ></iframe>`;
  }

  onAttach() {
    const fit = () => {
      const width = this.el.clientWidth;
      this.el.style.setProperty('--scale', String(width < PHONE ? 1 : Math.min(1, width / WIDTH)));
    };
    this.own(new ResizeObserver(fit), 'fit').observe(this.el);
  }

  /** The reader stays where he had scrolled to. */
  show(markup: string, options?: PageOptions): void {
    const former = this.el.querySelector('iframe')!;
    const top = former.contentWindow?.scrollY ?? 0;
    // A new frame each time: a second page in the same one would enter the browser's history.
    const frame = former.cloneNode() as HTMLIFrameElement;
    frame.srcdoc = previewPage(markup, options);
    if (top > 0) frame.addEventListener('load', () => frame.contentWindow?.scrollTo(0, top), { once: true });
    former.replaceWith(frame);
  }
}
