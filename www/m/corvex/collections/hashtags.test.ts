/*
 * Checks the addresses that hashtag lists build from their options, and how a hashtag and its
 * group are linked once they are created from an answer.
 */
import { expect, it } from 'vitest';
import Hashtag from '@/corvex/models/hashtag.model';
import HashtagGroup from '@/corvex/models/hashtag-group.model';
import Hashtags from './hashtags.coll';
import TagValues from './tag-values.coll';

it('a hashtag list puts into its address what it is asked for', () => {
  // Undefined options vanish from the address, while '' and false stay. The group options differ:
  // there 0 and false are dropped too.
  const addresses: [Hashtags, string][] = [
    [new Hashtags(), ''],
    [new Hashtags([], { query: '', countDocuments: false }), '?q=&count_documents=false'],
    [new Hashtags([], { query: 'R&D #1', id: [3, 7, 9] }), '?q=R%26D%20%231&id=3,7,9'],
    [new Hashtags([], { group_id: 0, filterIncludeGroup: false }), ''],
    [
      new Hashtags([], { group_id: 4, filterIncludeGroup: true }),
      '?filter_group=4&filter_include_group=true',
    ],
  ];
  for (const [hashtags, query] of addresses) expect(hashtags.url()).toBe(`/rest/hashtags${query}`);
  // A tag id of 0 is kept here, unlike the group id of 0 above.
  expect(new TagValues([], { tag_id: 0 }).url()).toBe('/rest/tag-values?tag=0');
  // A state given in the options beats the first page size of 20.
  expect(new Hashtags([], { state: { pageSize: 50 } }).state.pageSize).toBe(50);
  // An id of 0 adds nothing to the address of the model.
  expect(new Hashtag({ id: 0 }).url()).toBe('/rest/hashtags');
});

it('a hashtag and its group know each other only by what the server said', () => {
  const hashtag = Hashtag.findOrCreate({ id: 1, value: 'energy', group: { id: 2, name: 'Sectors' } });
  // The nested group became a model of its own, which can be found by its id.
  const group = HashtagGroup.find(2)!;
  expect(hashtag.get('group')).toBe(group);
  // The link is not mirrored: the group does not gain the hashtag that points to it.
  expect(group.get('hashtags')).toHaveLength(0);
  expect(hashtag.toJSON()).toMatchObject({ value: 'energy', group: 2 });
});
