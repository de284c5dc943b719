import { Html } from '../../core/html';
import { scriptJson } from '../../core/web';

/** A script with every inserted value as a literal: html`<a onclick="${js`open(${name})`}">`, or an answer's `js`. */
export const js = (strings: TemplateStringsArray, ...values: unknown[]) =>
  strings.reduce((text, piece, index) => text + scriptJson(values[index - 1] ?? null) + piece);

/** A script inside a fragment, which runs once that is shown. */
export const script = (text: string) => new Html(`<script>${text}</script>`);

/** The script that shows another page in the panes. */
export const goTo = (query: Record<string, string>) =>
  js`Qiv.getView().requestContent(${String(new URLSearchParams(query))}); return false`;

/** The script that keeps what was chosen in a page, an object of fields, in its query: "back" and a reload ask with it. */
export const noteChoices = (query: Record<string, string>, choices: string) =>
  `Qiv.getView().setContextParams(Qiv.IOTOOLS.stringifyRequest({ ...${js`${query}`}, ...${choices} }));`;
