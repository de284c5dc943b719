import type { EditorType, RichEditor } from '@classic/document/rich-editor/rich-editor';
import { View } from '@/lib/mvc';
import AutoInstanciateUi from '@/ui/behaviors/AutoInstanciateUi';

export interface EditorControlOptions {
  type?: EditorType;
  /** The editor that it belongs to: the page's document view may have gone on to another one. */
  editor: RichEditor;
}

/** Some buttons around the rich editor of the classic document view. */
export default class EditorControlView extends View<EditorControlOptions> {
  tagName() {
    return 'span';
  }

  behaviors() {
    return { AutoInstanciateUi };
  }
}
