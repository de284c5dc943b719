import { showFragment } from '@classic/shell/markup/fragments';
import { disarmHandlers } from '@classic/shell/markup/handlers';
import { serverHtml } from '@/lib/html';

/** What each element of an answer holds. */
function valuesIn(answer: string): string[] {
  const template = document.createElement('template');
  template.innerHTML = disarmHandlers(answer);
  return [...template.content.children].map(({ innerHTML }) => innerHTML);
}

/** The server's table as columns with names: its heads carry them as "data-field". */
export class ListGrid {
  readonly fields: string[];

  constructor(table: Element) {
    this.fields = [...table.querySelectorAll<HTMLElement>('thead th')].map(
      ({ dataset }) => dataset.field ?? '',
    );
  }

  /** Takes one element for each column. The cells that aren't wanted keep what lives in them. */
  fill(line: Element, answer: string, wanted?: readonly string[]): void {
    for (const [index, value] of valuesIn(answer).slice(0, this.fields.length).entries()) {
      const cell = line.children[index];
      if (cell && (!wanted || wanted.includes(this.fields[index]!))) showFragment(cell, serverHtml(value));
    }
  }
}
