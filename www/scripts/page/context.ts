import { html } from '@/lib/html';
import { createNode } from '@classic/shell/markup/fragments';

export const MAIN_CONTEXT = 'main';

export type Side = 'left' | 'right';
export type Position = Side | 'both';

/** How a context shows among the contexts' tabs. */
export interface ContextLook {
  id: string;
  name?: string;
  key?: string;
  disabletab?: boolean;
  /** A press on its tab only opens its menu. */
  noclick?: boolean;
  /** With any, its tab has a menu, which lists `options`. */
  sections?: unknown[];
  options?: { name: string; separator?: boolean }[];
}

/** One of the page's parallel states, with a pair of panes of its own. */
export interface Context extends ContextLook {
  /** The query of what it shows. */
  params: string;
  /** What its module has kept with the place that it shows. */
  kept?: object;
  /** Its left pane is shown. */
  splitted: boolean;
  /** How far its right pane was scrolled when another context came forward. */
  scrollTop: number;
  /** While a page of the portal covers its panes: how many changes there had been before that. */
  changesBefore?: number;
  readonly panes: Record<Side, HTMLElement>;
}

export function createContext(look: ContextLook): Context {
  const id = String(look.id);
  const pane = () => createNode(html`<div class="context inactive_context" context_id="${id}"></div>`);
  return { ...look, id, params: '', splitted: false, scrollTop: 0, panes: { left: pane(), right: pane() } };
}

export function markActive({ panes }: Context, isActive: boolean): void {
  for (const { classList } of Object.values(panes)) {
    classList.toggle('active_context', isActive);
    classList.toggle('inactive_context', !isActive);
  }
}

/** Lets style sheets tell which module a context's panes show. */
export function markModule({ panes }: Context, key: string): void {
  for (const pane of Object.values(panes)) {
    pane.classList.remove(`mod_${pane.dataset.module}`);
    pane.dataset.module = key.replace(/\W/g, '');
    pane.classList.add(`mod_${pane.dataset.module}`);
  }
}

export const sidesOf = (position: Position): Side[] => (position === 'both' ? ['left', 'right'] : [position]);
