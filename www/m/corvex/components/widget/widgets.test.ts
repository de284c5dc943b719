/*
 * Tests what several widgets show, from the grouping of timeline events to the click on a tag.
 * Apart from the grouping, which is called directly, the views are put into the real document by
 * `show` and judged by their elements and by the events they send.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { Tag } from '@/corvex/components/tagcloud/views/tag-collection.view';
import TagCloudView from '@/corvex/components/tagcloud/views/tagcloud.view';
import Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { i18next } from '@/lib/i18n';
import { Collection, Region, type AnyView } from '@/lib/mvc';
import { ventChannel } from '@/message-channels';
import ContactInformationWidgetView from './contact-information-widget/contact-information-widget.view';
import EmptyWidgetError from './empty-widget.error';
import ImageWidgetView, { type ImageAttributes } from './image-widget/image-widget.view';
import { groupEvents } from './timeline-widget/timeline-widget.view';

beforeEach(() => i18next.init({ lng: 'en', ns: ['main', 'harrowby'] }));

/**
 * The region gets an element inside a new one in the body, so that what a view dispatches can
 * bubble up to `document.body`, where a test may listen.
 */
const show = <V extends AnyView>(view: V): V => {
  const place = document.body.appendChild(document.createElement('div'));
  new Region({ el: place.appendChild(document.createElement('div')) }).show(view);
  return view;
};
/**
 * Noon without an offset is read as local time, so the day stays the same in whatever zone the
 * test runs. A date alone would be midnight in UTC, which west of it is still the day before.
 */
const at = (date: string) => Date.parse(`${date}T12:00`) / 1000;

it.each([
  ['year', [['', '2021 c', '2021 b', '2020 a']]],
  [
    'month',
    [
      ['2021', 'March c', 'January b'],
      ['2020', 'December a'],
    ],
  ],
  [
    'day',
    [
      ['2021', '5 March c', '2 January b'],
      ['2020', '31 December a'],
    ],
  ],
] as const)('groups events by %s, the latest first', (dateType, groups) => {
  // They come oldest first, the reverse of what is expected, and one date is a string, which
  // `groupEvents` has to parse.
  const events = [
    { date: at('2020-12-31'), message: 'a' },
    { date: String(at('2021-01-02')), message: 'b' },
    { date: at('2021-03-05'), message: 'c' },
  ];
  // Each group becomes one flat list: its label, then its events as "5 March c".
  const read = groupEvents(events, dateType).map((group) => [
    group.groupLabel,
    ...group.events.map(({ dateDisplay, message }) => `${dateDisplay} ${message}`),
  ]);
  expect(read).toEqual(groups);
});

it('a contact card holds what is known, and nothing that could run', () => {
  const contact = (values: object) =>
    show(new ContactInformationWidgetView({ model: new Widget(values) })).el;
  const card = contact({
    city: 'Lyon',
    postalCode: '',
    websites: ['solvane.example', 'javascript:alert(1)'],
  });
  expect([...card.querySelectorAll('li')].map(({ textContent }) => textContent.trim())).toEqual([
    'Lyon',
    'https://solvane.example',
    'javascript:alert(1)',
  ]);
  expect([...card.querySelectorAll('a')].map((link) => link.getAttribute('href'))).toEqual([
    'https://solvane.example',
    '',
  ]);
  expect(contact({}).querySelector('.empty-widget')).not.toBeNull();
});

it('a picture is drawn once it is there, or can’t be had', () => {
  const heard = vi.fn();
  // Listening starts before the view is shown, so a picture that was reported both when attached
  // and after its error would be counted twice.
  document.body.addEventListener(Events.VIEW_RENDERED, heard);
  const view = show(
    new ImageWidgetView({ model: new Widget<ImageAttributes>({ src: '/a.png', width: '50%' }) }),
  );
  const picture = view.el.querySelector('img')!;
  expect(picture.style.width).toBe('50%');
  picture.dispatchEvent(new Event('error'));
  expect(heard).toHaveBeenCalledOnce();
});

it('a tag leads to its documents, and a cloud without tags is no failure', () => {
  const widgetModel = new Widget({ id: 4 });
  // The constructor itself throws, before anything is shown, and the kind of error tells an empty
  // cloud from a failed one.
  expect(() => new TagCloudView({ widgetModel, collection: new Collection() })).toThrow(EmptyWidgetError);
  const went = vi.fn();
  ventChannel.on(Events.WIDGET_DISPLAY_DOCUMENT_LIST, went);
  const collection = new Collection<Tag>([{ concept: 'wind', link: 'nid=4' }]);
  show(new TagCloudView({ widgetModel, collection })).el.querySelector<HTMLElement>('li button')!.click();
  expect(went).toHaveBeenCalledExactlyOnceWith({ widgetId: 4, query: 'wind', link: 'nid=4' });
});
