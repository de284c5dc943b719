/*
 * Puts a one-field form in the place of a chip and writes the text back to the chip's model only
 * on saving. Enter and a press outside save and then close; Escape closes without saving, so the
 * model stays as it was. Messages on metasearchChannel mark the beginning and the end of the
 * editing.
 */
import { Consts } from '@/consts';
import { html } from '@/lib/html';
import { View, type Model } from '@/lib/mvc';
import { metasearchChannel } from '@/message-channels';
import '@/ui/form/editors/text-select.editor';
import Form from '@/ui/form/form.view';

/** A chip as far as it can be edited. */
export interface EditedChip {
  model: Model<{ value: string; label: string }>;
}

interface SmallEditOptions {
  chip: EditedChip;
  onClose?(): void;
}

/** Changes the text of a chip in its place. It ends with Enter or a click elsewhere. */
export default class SmallEditDialog extends View<SmallEditOptions> {
  declare private form: Form;
  declare private leave: (event: PointerEvent) => void;

  preinitialize() {
    // Kept as one function for the life of the view, since removeEventListener needs the same
    // reference that was added.
    this.leave = ({ target }) => {
      if (this.el.contains(target as Node)) return;
      // Saving comes first because it reads the form, which closing destroys.
      this.save();
      this.close();
    };
  }

  className() {
    return 'small-edit';
  }

  regions() {
    return { form: '.small-edit__form' };
  }

  events() {
    return { keydown: 'onKeydown' };
  }

  template() {
    return html`<div class="small-edit__form"></div>`;
  }

  onRender() {
    const { model } = this.options.chip;
    this.form = new Form({
      schema: {
        value: {
          type: 'TextSelectAdvanced',
          title: 'main:common.edit',
          noLabel: true,
        },
      },
      data: { value: model.get('value') },
    });
    this.showChildView('form', this.form);
  }

  onAttach() {
    this.form.focus();
    document.body.addEventListener('pointerdown', this.leave);
    metasearchChannel.trigger(Consts.MS_FILTERSTIMER_CLEAR);
  }

  onKeydown(event: JQuery.KeyDownEvent) {
    if (event.key === 'Enter') {
      event.preventDefault();
      this.save();
      this.close();
    } else if (event.key === 'Escape') {
      // Keeps the key from handlers further up, which could otherwise close more than this editor.
      event.stopPropagation();
      this.close();
    }
  }

  save(): void {
    const value = (this.form.getValue('value') as string | null) ?? '';
    // Value and label change in one call, so they stay equal: 'wind' becomes both. A null from the
    // form is stored as ''.
    this.options.chip.model.set({ value, label: value });
  }

  close(): void {
    // A second call after the view is gone does nothing, so onClose and the closing message aren't
    // repeated.
    if (this.isDestroyed()) return;
    this.options.onClose?.();
    this.destroy();
    metasearchChannel.trigger(Consts.MS_CLOSED);
  }

  onBeforeDestroy() {
    // The listener sits on the body, outside this view's element, and would outlive it otherwise.
    document.body.removeEventListener('pointerdown', this.leave);
  }
}
