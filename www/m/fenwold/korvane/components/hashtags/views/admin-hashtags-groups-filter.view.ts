/*
 * Fits the shared group filter to hashtags by supplying its class name, count attribute and label,
 * and turns clicks into events on the vent channel, so the hashtags view does the listing and
 * opens the dialog for a new group.
 */
import type HashtagGroup from '@/corvex/models/hashtag-group.model';
import { Events } from '@/events';
import { ventChannel } from '@/message-channels';
import GroupsFilterView from '@/fenwold/korvane/components/grouped-list/groups-filter.view';
import { hashtagText } from '@/fenwold/korvane/components/hashtags/messages';

export default class HashtagsGroupsFilterView extends GroupsFilterView<HashtagGroup> {
  className() {
    return 'hashtags-groups-filter';
  }

  protected countAttribute() {
    return 'hashtagsCount';
  }

  protected addLabel() {
    return hashtagText('hashtagsGroupsAdd');
  }

  onClickGroup(group: HashtagGroup) {
    ventChannel.trigger(Events.HASHTAG_GRID_REFRESH, group);
  }

  onClickAdd() {
    ventChannel.trigger(Events.HASHTAG_GROUP_ADD);
  }
}
