/*
 * Edits a group's name, picture and summary, and sends them to the store as a create or an update,
 * depending on whether the model is new.
 */
import type Group from '@/corvex/models/group.model';
import type { ItemRequest } from '@/corvex/stores/store';
import type { Id } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import type { Schema, Values } from '@/ui/form/schema';
import { getCardFields } from './card-fields';
import TreeItemForm, { nameField } from './tree-item-form.view';

interface GroupFormOptions {
  sectionId?: Id;
}

export default class GroupFormView extends TreeItemForm<GroupFormOptions, Group> {
  schema(): Schema {
    return {
      name: nameField,
      ...getCardFields('harrowby:admin.group-summary', 'harrowby:admin.group-summary-tooltip'),
    };
  }

  getValue(): Values;
  getValue(name: string): unknown;
  getValue(name?: string): unknown {
    // One name gives one field; without a name all values come back, plus the section if an id was
    // given: sectionId 4 adds { section: 4 }.
    if (name !== undefined) return super.getValue(name);
    const { sectionId: section } = this.options;
    return { ...super.getValue(), ...(section && { section }) };
  }

  protected save(request: ItemRequest<Group>) {
    return mainChannel.request(this.model.isNew() ? 'store:group:create' : 'store:group:update', request);
  }
}
