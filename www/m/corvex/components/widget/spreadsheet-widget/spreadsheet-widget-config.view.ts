/*
 * Lets somebody edit a widget's sheet beside its name. The stored content is read into one draft,
 * which the editor view is given to work on; when the data is asked for, the same draft becomes a
 * string again and is added only if it has changed.
 */
import type { Schema, Values } from '@/ui/form/form.view';
import WidgetConfigView, { NAME_FIELD } from '@/corvex/components/widget/widget-config.view';
import SheetEditorView from './sheet-editor.view';
import SheetDraft from './sheet-draft';
import { readWorkbook } from './figures';
import type { SpreadsheetAttributes } from './workbook';

export default class SpreadsheetWidgetConfigView extends WidgetConfigView {
  declare private draft: SheetDraft;
  declare private opened: string;

  initialize() {
    const { spreadsheetContent } = this.model.attributes as SpreadsheetAttributes;
    this.draft = new SheetDraft(readWorkbook(spreadsheetContent));
    // Taken from the draft, not from the stored string, so that content which is merely serialised
    // in another way doesn't count as changed.
    this.opened = this.getContent();
  }

  schema(): Schema {
    return NAME_FIELD;
  }

  onRender() {
    const place = document.createElement('div');
    this.el.append(place);
    this.addRegion('sheet', { el: place, replaceElement: true });
    this.showChildView('sheet', new SheetEditorView({ draft: this.draft }));
  }

  getData(): Values {
    const spreadsheetContent = this.getContent();
    return { ...super.getData(), ...(spreadsheetContent !== this.opened && { spreadsheetContent }) };
  }

  private getContent(): string {
    return JSON.stringify(this.draft.toWorkbook());
  }
}
