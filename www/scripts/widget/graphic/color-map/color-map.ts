/*
 * Draws a table whose cells are tinted by volume, with the colour scale in its last row. render
 * finds the smallest and largest volume other than zero; getColor uses them to pick a palette step
 * for a cell, and displayMap prints them at the ends of the scale. In a cell's data, entry 0 is
 * the volume, entry 1 the script to run and entry 2 the title. One listener on the map serves the
 * buttons, which carry their row and column as data attributes.
 */
import { colon } from '@/lib/helpers/formats';
import { html, type Html } from '@/lib/html';
import { AbstractGraphic, type GraphicConfig } from '@classic/widget/graphic/abstract-graphic';
import { inkOn } from '@classic/widget/graphic/colors';
import type { ColorMapCell, ColorMapData, Numeric } from '@classic/widget/graphic/data';
import { add, runOn, writeNumber } from '@classic/widget/graphic/drawing';

/** For a platform whose theme has none. */
const PALETTE = 'deecef,b3d5dc,7fb6c2,3f8fa1,0b6e82,084a58';

/**
 * A missing cell, null and a value that is no number all count as 0.
 */
export const volumeOf = (cell: ColorMapCell | null | undefined) => Number(cell?.[0]) || 0;

/** Two criteria crossed in a table whose cells are coloured by their volume. */
export class ColorMap extends AbstractGraphic<ColorMapData> {
  /**
   * Colours are held without their '#', which is added where they are used.
   */
  palette = String(this.getThemingValue('paletteCustom', undefined, 'colorMap') || PALETTE).split(',');

  constructor(cfg: GraphicConfig<ColorMapData>) {
    super(cfg, 'colormap');
    this.loadGraph();
  }

  getColor(value: Numeric | undefined, minimum: number, maximum: number): string {
    const volume = Number(value);
    if (!volume) return '#FFF';
    // With six colours and a range of 10 to 60, volume 35 gives 5 * 25 / 50 = 2.5 and so index 2.
    // The cut means that only the maximum reaches the last colour. Where both ends are equal the
    // division has no usable result, and the first colour is taken.
    const place = ((this.palette.length - 1) * (volume - minimum)) / (maximum - minimum);
    return `#${this.palette[minimum === maximum ? 0 : Math.trunc(place)]}`;
  }

  /** The colour scale. */
  displayMap(minimum: number, maximum: number): Html {
    return html`<table class="color-map__scale" role="presentation">
      <tr>
        <td><b>Min${colon()}${writeNumber(minimum)}</b></td>
        ${this.palette.map((color) => html`<td class="color-map__step" style="background-color: #${color}"></td>`)}
        <td><b>Max${colon()}${writeNumber(maximum)}</b></td>
      </tr>
    </table>`;
  }

  render(): void {
    const { cols = [], rows = [], data = [] } = this.getData() ?? {};
    const volumes = data
      .flat()
      .map(volumeOf)
      .filter(Boolean)
      .toSorted((one, other) => one - other);
    // From here on there is at least one volume, which the lookup of both ends relies on.
    if (volumes.length === 0) return this.drawEmptyGraph();
    const node = this.beginDrawing()?.node;
    if (!node) return;
    const [minimum, maximum] = [volumes[0]!, volumes.at(-1)!];
    const cell = (row: number, column: number) => {
      const given = data[row]?.[column];
      const [volume, color] = [volumeOf(given), this.getColor(volumeOf(given), minimum, maximum)];
      // Only a cell with something to run becomes a button, and so can be reached by keyboard.
      const shown = given?.[1]
        ? html`<button type="button" data-row="${row}" data-column="${column}">
            ${writeNumber(volume)}
          </button>`
        : writeNumber(volume);
      return html`<td
        class="cldata"
        style="background-color: ${color}; color: ${inkOn(color)}"
        title="${volume !== 0 && given?.[2]}"
      >
        ${volume !== 0 && shown}
      </td>`;
    };
    const heading = (scope: string, text?: string) =>
      html`<th class="clrow" scope="${scope}" title="${text}"><div>${text}</div></th>`;
    const map = add(
      node,
      html`<div class="color-map">
        <table class="graphic-picture">
          <tr>
            <td></td>
            ${cols.map((text) => heading('col', text))}
          </tr>
          ${data.map(
            (_, row) =>
              html`<tr>
                ${heading('row', rows[row])}${cols.map((_text, column) => cell(row, column))}
              </tr>`,
          )}
          <tr>
            <td colspan="${cols.length + 1}">${this.displayMap(minimum, maximum)}</td>
          </tr>
        </table>
      </div>`,
    );
    map.addEventListener('click', (event) => {
      // Looks up from the target to the cell and down again, so a click beside the number but
      // within the cell counts too.
      const button = (event.target as Element).closest('.cldata')?.querySelector('button');
      if (button) runOn(button, data[Number(button.dataset.row)]![Number(button.dataset.column)]![1], event);
    });
    super.render();
  }
}
