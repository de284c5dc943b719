/*
 * Builds the form in which a picture's address or file, description, size and placing are entered.
 * It only draws: the picture dialog looks the controls up by their names and shows one of the two
 * source blocks by its id, so both must stay in step with that code.
 */
import { html, type Html } from '@/lib/html';
import type { PluginTexts } from '@classic/editor-plugins/texts';

/**
 * Each name is an option's value and also the end of a text's key, as in insert_image_align_top,
 * so a new one needs its text too.
 */
const ALIGNMENTS = [
  'baseline',
  'top',
  'middle',
  'bottom',
  'texttop',
  'absmiddle',
  'absbottom',
  'left',
  'right',
] as const;

const field = (label: string, control: Html) =>
  html`<label class="classic-field"><span class="editor-dialog__label">${label}</span>${control}</label>`;

/**
 * A number field answers an empty string for anything that isn't a number, which the dialog takes
 * as not given.
 */
const number = (name: string, label: string) =>
  field(label, html`<input class="form-control" type="number" min="0" name="${name}" />`);

/**
 * The address is chosen at first, but neither source block is hidden here; the dialog does that
 * once the form exists.
 */
export default (texts: PluginTexts) =>
  html`<div class="classic-choices editor-dialog__kinds">
      <label class="radio"
        ><input type="radio" name="typeimage" value="url" checked />${texts.from_url}</label
      >
      <label class="radio"><input type="radio" name="typeimage" value="file" />${texts.from_file}</label>
    </div>
    <div id="input_type_url">
      ${field(texts.insert_image_src, html`<input class="form-control" name="src" inputmode="url" />`)}
      ${field(texts.image_list, html`<select class="form-control" name="image_list"></select>`)}
    </div>
    <div id="input_type_file">
      ${field(texts.browse, html`<input class="form-control" type="file" name="file" accept="image/*" />`)}
    </div>
    ${field(texts.insert_image_alt, html`<input class="form-control" name="alt" />`)}
    <div class="editor-dialog__row" role="group" aria-label="${texts.insert_image_dimensions}">
      ${number('width', texts.width)} ${number('height', texts.height)}
      ${number('border', texts.insert_image_border)}
    </div>
    <div class="editor-dialog__row">
      ${field(
        texts.insert_image_align,
        html`<select class="form-control" name="align">
          <option value="">${texts.insert_image_align_default}</option>
          ${ALIGNMENTS.map((name) => html`<option value="${name}">${texts[`insert_image_align_${name}`]}</option>`)}
        </select>`,
      )}
      ${number('vspace', texts.insert_image_vspace)} ${number('hspace', texts.insert_image_hspace)}
    </div>`;
