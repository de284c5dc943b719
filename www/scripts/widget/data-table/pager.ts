import { T } from '@classic/shell/labels';
import { html, type Html } from '@/lib/html';

const WINDOW = 5;

/** The pages whose numbers show: those around the current one, all counted from 0. */
export function pageWindow(page: number, count: number): number[] {
  const first = Math.max(0, Math.min(page - (WINDOW >> 1), count - WINDOW));
  return Array.from({ length: Math.min(WINDOW, count) }, (_, index) => first + index);
}

export function pagerMarkup(page: number, count: number): Html {
  const button = (label: string | number, target: number) =>
    html`<button
      type="button"
      class="mdc-button ${target === page ? 'disable' : 'clickable'}"
      data-page="${target}"
      ${target === page && html`disabled`}
    >
      ${label}
    </button>`;
  const numbers = pageWindow(page, count).map((target) =>
    target === page
      ? html`<span class="current" aria-current="page" tabindex="-1">${target + 1}</span>`
      : button(target + 1, target),
  );
  return html`${button(T('monitoring_first'), 0)}${numbers}${button(T('monitoring_last'), count - 1)}`;
}
