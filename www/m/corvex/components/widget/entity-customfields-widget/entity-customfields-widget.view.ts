/*
 * Draws the custom fields of an entity in up to four groups: an introductory text, the free texts,
 * the single values side by side, and the fields with several values as chips or charts. The
 * fields are computed before each rendering and kept, because the template and the step after it
 * both use them. The template only leaves marked places for charts and for the empty view; the
 * child views are put there once the elements exist.
 */
import EmptyWidgetView from '@/corvex/components/empty-view/empty-widget.view';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import { Events } from '@/events';
import { cleanHtml, html, type Html } from '@/lib/html';
import { ventChannel } from '@/message-channels';
import WidgetContentView from '@/corvex/components/widget/widget-content.view';
import { createObservation } from './chart-observation.view';
import {
  magnitude,
  shownFields,
  writeAlone,
  writeAmong,
  type CustomFieldsAttributes,
  type ShownField,
} from './custom-fields';

/**
 * A mode that is not listed here, or none, leaves the choice to the kind of the field.
 */
const MODES: Partial<Record<string, 'chart' | 'chips'>> = { bar: 'chart', multichips: 'chips' };

/** The key figures of an entity, each in the form that suits it. */
export default class EntityCustomfieldsWidgetView extends WidgetContentView<CustomFieldsAttributes> {
  declare private fields: ShownField[];

  initialize() {
    // Renders at once with what the model holds; a later change of its data renders again through
    // modelEvents.
    this.listenTo(ventChannel, Events.ENTITY_REFRESH_CUSTOMFIELDS, () => {
      this.model.onClickRefresh();
      this.render();
    });
  }

  className() {
    return 'customfields-widget';
  }

  modelEvents() {
    return { 'change:data': 'render' };
  }

  onBeforeRender() {
    // Sorting makes a new list, so the order stored in the model stays as it was. Without a
    // display mode the values keep that order.
    this.fields = shownFields(this.model.get('data') ?? {}).map((field) => ({
      ...field,
      values: field.displayMode
        ? field.values.toSorted((one, other) => compareCaptions(one.desc, other.desc))
        : field.values,
    }));
  }

  template() {
    const text = this.model.get('data')?.show?.text;
    // A free text has an empty list of values, so it is counted neither here nor among the fields
    // with several.
    const singles = this.fields.filter(({ values }) => values.length === 1);
    // An introductory text alone is enough to keep the empty view away.
    if (!text && this.fields.length === 0) return html`<div class="js-empty"></div>`;
    return html`${text && html`<div class="freetext-widget">${cleanHtml(text)}</div>`}
    ${this.fields.map(
      (field) =>
        field.text !== undefined &&
        html`<section class="customfields-widget__field">
          <h4>${field.label}</h4>
          <div class="freetext-widget">${cleanHtml(field.text)}</div>
        </section>`,
    )}
    ${singles.length > 0 && html`<div class="customfields-widget__values">${singles.map(drawSingle)}</div>`}
    ${this.fields.map((field, index) => field.values.length > 1 && this.drawSeveral(field, index))}`;
  }

  onRender() {
    // Rendering creates new elements, and the regions of the last rendering would still point to
    // the old ones under the same names.
    this.removeRegions();
    if (this.el.querySelector('.js-empty')) {
      this.addRegion('empty', { el: '.js-empty', replaceElement: true });
      this.showChildView('empty', new EmptyWidgetView({ model: this.model }));
    }
    // The attribute holds the index of the field in this.fields, written by drawSeveral. That list
    // must therefore not be filtered or reordered between the template and this step.
    for (const place of this.el.querySelectorAll<HTMLElement>('[data-chart]')) {
      this.addRegion(`chart-${place.dataset.chart}`, { el: place });
      const field = this.fields[Number(place.dataset.chart)]!;
      this.showChildView(`chart-${place.dataset.chart}`, createObservation(field));
    }
  }

  onAttach() {}

  onDomRefresh() {
    sayIsDrawn(this);
  }

  private drawSeveral(field: ShownField, index: number): Html {
    const { kind, label, desc, displayMode = '', values, unit } = field;
    // The mode decides first, then the kind: dates without a mode become chips and numbers a
    // chart, while dates with "bar" become a chart, which for them is a timeline.
    const isChart = (MODES[displayMode] ?? (kind === 'date' ? 'chips' : 'chart')) === 'chart';
    return html`<section class="customfields-widget__field">
      <h4>${label}${desc && ` : ${desc}`}</h4>
      ${
        isChart
          ? html`<div data-chart="${index}"></div>`
          : html`<div class="customfields-widget__values">
              ${values.map(
                (value) =>
                  html`<figure class="customfields-widget__value">
                    <b>${writeAmong(kind, value)}<sup>&nbsp;${magnitude(value)}${unit}</sup></b>
                    <figcaption>${value.desc}</figcaption>
                  </figure>`,
              )}
            </div>`
      }
    </section>`;
  }
}

/** As texts; values without a caption come last. */
const compareCaptions = (one = '', other = '') =>
  one && other ? Number(one > other) - Number(one < other) : Number(!one) - Number(!other);

/**
 * Expects exactly one value, as the template has filtered. The caption is the description of the
 * field or, if that is missing or empty, its label; a caption of the value itself stands above it.
 */
function drawSingle({ kind, label, desc, unit, values }: ShownField): Html {
  const [value] = values;
  return html`<figure class="customfields-widget__value">
    <b>${writeAlone(kind, value!)}<sup>&nbsp;${magnitude(value!)} ${unit}</sup></b>
    ${value!.desc && html`<small>${value!.desc}</small>`}
    <figcaption>${desc || label}</figcaption>
  </figure>`;
}

declare module '@/events' {
  interface EventPayloads {
    /** The key figures of an entity were changed; what shows some reads them again. */
    [Events.ENTITY_REFRESH_CUSTOMFIELDS](saved: unknown): void;
  }
}
