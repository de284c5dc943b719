/*
 * Edits the name of a section. The save goes to the store as a create or an update, and onSaved
 * then passes the section's id to the caller's onSuccess, if there is one.
 */
import type Section from '@/corvex/models/section.model';
import type { ItemRequest } from '@/corvex/stores/store';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import TreeItemForm, { nameField } from './tree-item-form.view';

interface SectionFormOptions {
  onSuccess?(id: Id): void;
}

export default class SectionEditFormView extends TreeItemForm<SectionFormOptions, Section> {
  schema() {
    return { name: nameField };
  }

  protected save(request: ItemRequest<Section>) {
    const operation = this.model.isNew() ? 'store:section:create' : 'store:section:update';
    return mainChannel.request(operation, request);
  }

  protected onSaved(saved: Section) {
    this.options.onSuccess?.(saved.id!);
  }
}
