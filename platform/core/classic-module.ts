import type { Call } from './call';
import type { Html } from './html';

/** What the dynamic pages answer to the classic screens. A page of the panes gives `right`, and `left` if it has one. */
export interface ClassicAnswer {
  /** "OK" when not given; "error" shows `YUIParam.error` in a dialog. */
  respType?: 'OK' | 'error' | 'warning' | 'missing_info' | 'ko';
  YUIParam?: object;
  html?: Html | string;
  left?: Html;
  right?: Html;
  /** A script that runs once the answer's files are loaded, before its markup is shown. */
  js?: string;
  jsFiles?: string[];
  cssFiles?: string[];
  /** Markup that is sent as it is, in the place of the JSON answer: for a plain request, or as a whole page. */
  fragment?: Html;
  /** Where a window that asks for it is led. */
  page?: string;
  /** To be saved, in the place of the JSON answer. */
  file?: { name: string; type: string; content: string };
}

/** Answers one `action`. */
export type ClassicAction = (call: Call) => ClassicAnswer | Promise<ClassicAnswer>;

/** A file `classic/<mod>/<section>.ts`: an answer for each `action`; "page" is the one without. */
export type ClassicModule = Record<string, ClassicAction>;
