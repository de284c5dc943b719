/*
 * Draws grey placeholders in the rough layout of a document: a title, a picture beside some lines,
 * badges, chips, a toolbar and three paragraphs. It reads no model and no options, so it can be
 * shown before there is any data.
 */
import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

const line = (width = '100%') => html`<div zelk-skeleton type="text" width="${width}"></div>`;
/**
 * One row of equal placeholders: `shapes('Chip', 3)` puts three chips side by side.
 */
const shapes = (type: string, count: number) =>
  html`<div class="document-skeleton__row">
    ${Array.from({ length: count }, () => html`<div zelk-skeleton type="${type}"></div>`)}
  </div>`;
/**
 * Built once, when the module loads, and inserted three times by the template.
 */
const paragraph = html`<div class="document-skeleton__paragraph">
  ${line()} ${line()} ${line()} ${line('50%')}
</div>`;

/** The shape of a document that is being loaded. */
export default class DocumentSkeletonView extends View {
  className() {
    return 'document-skeleton';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }

  template() {
    return html`${line('70%')}
      <div class="document-skeleton__row">
        <div zelk-skeleton type="Avatar" size="80px"></div>
        <div class="col">${line()} ${line('80%')} ${line('60%')} ${line('40%')}</div>
      </div>
      <div class="document-skeleton__row"><i class="icon icon-tag"></i>${shapes('Badge', 3)}</div>
      ${shapes('Chip', 3)}
      <div zelk-skeleton type="Toolbar" height="40px"></div>
      ${paragraph} ${paragraph} ${paragraph}`;
  }
}
