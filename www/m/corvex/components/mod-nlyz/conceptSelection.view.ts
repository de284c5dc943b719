import { html } from '@/lib/html';
import { View } from '@/lib/mvc';
import { createComponent } from '@/lib/vue';
import ComponentInstanciate, { type ComponentAccess } from '@/ui/behaviors/ComponentInstanciate';
import type { ConceptChoice, ConceptRecord } from './concept-choice';
import ConceptSelection from './ConceptSelection.vue';

export interface ConceptSelectionOptions {
  data: ConceptRecord[];
  /** What was chosen before: concepts, categories, and batches of the most frequent concepts. */
  initSelected?: ConceptRecord[];
  initCat?: string[] | false;
  tops?: string[];
  /** The records tell how each concept has progressed. */
  progression?: boolean;
  /** For the dialog around it. */
  title?: string;
  onSuccess(choice: ConceptChoice): void;
}

/** The content of the dialog in which the concepts of an analysis widget are chosen. */
export default class ConceptSelectionView extends View<ConceptSelectionOptions> {
  declare parentDialog?: { close(): void };
  declare initComponent: ComponentAccess['initComponent'];
  declare private selector?: ConceptChoice | null;

  behaviors() {
    return { ComponentInstanciate };
  }

  template() {
    return html`<div class="dialog-container"></div>`;
  }

  onRender() {
    const { data, initSelected, initCat, progression, tops } = this.options;
    const ref = (instance: ConceptChoice | null) => (this.selector = instance);
    const component = createComponent(ConceptSelection, {
      data,
      initSelected,
      initCat,
      progression,
      tops,
      ref,
    });
    this.initComponent('conceptSelector', '.dialog-container', component);
  }

  onSubmit(): void {
    if (this.selector) this.options.onSuccess(this.selector);
    this.parentDialog?.close();
  }
}
