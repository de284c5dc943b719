/*
 * Shows the published topics of one group by making them the collection of the inherited list,
 * with the group's summary as description.
 */
import type Group from '@/corvex/models/group.model';
import { t } from '@/lib/i18n';
import PublishedTopicListView from './published-topic-list.view';

/** A group with the cards of its topics. */
export default class GroupView extends PublishedTopicListView<Group> {
  initialize() {
    this.collection = this.model.get('publishedTopics');
  }

  className() {
    return `${super.className()} explorer-group`;
  }

  attributes() {
    // Topics can be dragged here.
    return { 'data-type': 'group', 'data-id': String(this.options.model!.id) };
  }

  modelEvents() {
    // The inherited events must be spread in, or this override would drop them.
    return { ...super.modelEvents(), 'change:summary': 'render' };
  }

  getCollectionViewOptions(): object {
    // Others than administrators get no message of their own here.
    const emptyMessage = this.canAdmin() ? t('harrowby:explorer.empty-group-admin') : undefined;
    return { ...super.getCollectionViewOptions(), emptyMessage };
  }

  getDescription() {
    return this.model.get('summary');
  }
}
