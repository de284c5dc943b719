import { html, type Html } from '@/lib/html';

const PRIMARY = 'var(--primary, #0b5d6e)';

const DOOR = html`<div class="bg-img disconnect-img" style="margin-bottom: 20px">
  <svg width="120" height="120" viewBox="0 0 120 120" fill="none" aria-hidden="true">
    <circle cx="60" cy="60" r="60" fill="var(--primary-soft)" />
    <path
      d="M62 34H42a4 4 0 0 0-4 4v44a4 4 0 0 0 4 4h20M56 60h32M77 49l11 11-11 11"
      stroke="var(--primary)"
      stroke-width="4"
      stroke-linecap="round"
      stroke-linejoin="round"
    />
  </svg>
</div>`;

interface PlainPage {
  title: string;
  text?: string;
  picture?: Html;
  /** What the user can do next. */
  action: { label: string; url: string };
}

/**
 * Puts a few words in the place of the whole page, when the application has ended or can't begin. It needs neither
 * style sheets nor texts of the server.
 */
export function showPlainPage({ title, text, picture, action }: PlainPage): void {
  // A frame may be low, and the page around it has the name already.
  const isFramed = window.parent !== window;
  const width = isFramed ? '100%' : 'min(100%, max(40%, 360px))';
  document.documentElement.style.height = '100%';
  document.body.style.cssText = 'height: 100%; margin: 0; background: #fff; color: var(--text, #17252a)';
  document.body.innerHTML = html`<main
    role="alert"
    style="box-sizing: border-box; width: ${width}; margin: 0 auto; padding: 10vh 16px 0; text-align: center; font: 15px/1.5 var(--sans, system-ui, sans-serif)"
  >
    ${!isFramed && html`<p style="margin: 0 0 32px; color: ${PRIMARY}; font-size: 24px; font-weight: 600">Korvane</p>`}
    ${picture}
    <h1 style="margin: 0 0 12px; font-size: 20px; font-weight: 600">${title}</h1>
    ${text && html`<p style="margin: 0 0 20px; text-wrap: balance">${text}</p>`}
    <a
      href="${action.url}"
      style="display: inline-block; margin-top: 12px; padding: 10px 20px; border-radius: 6px; background: ${PRIMARY}; color: #fff; font-weight: 600; text-decoration: none"
      >${action.label}</a
    >
  </main>`.text;
  // Nobody else follows an address that is entered here.
  window.addEventListener('hashchange', () => window.location.reload());
}

/** The end of a session, with the way to the next one. */
export function showSignedOutPage(title: string, action: PlainPage['action']): void {
  showPlainPage({ title, picture: DOOR, action });
}
