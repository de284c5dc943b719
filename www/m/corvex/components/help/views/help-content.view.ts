/*
 * Renders a section's name and its HTML, in which address placeholders are filled in before
 * cleaning.
 */
import type Help from '@/corvex/models/help.model';
import { cleanHtml, html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { getDynamicQivUrl } from '@/lib/helpers-urls';

/** The text of a help section. */
export default class HelpContentView extends View<object, Help> {
  template() {
    const content = this.model.get('content') ?? '';
    // A function as replacement keeps "$" in the address literal.
    const text = content.replaceAll(/__KORVANE_URL__/gi, () => getDynamicQivUrl());
    return html`<h2 class="help-content__title">${this.model.get('name')}</h2>
      <div class="help-html-content reading">${cleanHtml(text)}</div>`;
  }
}
