/*
 * Drives the hashtag store through the main channel as a screen would, with `$.ajax` replaced by a
 * recorder. Requests collect in `sent` in the order they go out, and stay pending until a test
 * calls `answer` or `fail` on them. `sent` and `reported` start afresh for each test, but the
 * store is imported once and keeps what it remembers, so a new test needs ids and queries that no
 * earlier one left an answer for.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import Hashtag from '@/corvex/models/hashtag.model';
import Hashtags from '@/corvex/collections/hashtags.coll';
import { $ } from '@/lib/mvc';
import { mainChannel } from '@/message-channels';
import './hashtag.store';

interface Request {
  type?: string;
  url?: string;
  data?: string;
  success?(answer: unknown): void;
  error?(response: unknown): void;
}

interface Sent {
  type: string;
  url: string;
  body: unknown;
  answer(body: unknown): void;
  fail(status: number, body?: object): void;
}

let sent: Sent[];
const reported = vi.fn();

beforeEach(() => {
  sent = [];
  vi.spyOn($, 'ajax').mockImplementation((settings: unknown) => {
    const { type = 'GET', url = '', data, success, error } = settings as Request;
    const deferred = $.Deferred();
    sent.push({
      type,
      url,
      body: data && (JSON.parse(data) as unknown),
      answer(body) {
        // As with jQuery's own ajax, the `success` option runs before the handlers on the promise.
        // `resolve` runs `done` handlers synchronously, so a test can check results on the next
        // line.
        success?.(body);
        deferred.resolve(body);
      },
      fail(status, responseJSON) {
        const response = { status, statusText: 'Refused', responseJSON };
        error?.(response);
        deferred.reject(response);
      },
    });
    return deferred.promise() as unknown as JQuery.jqXHR;
  });
  mainChannel.on('controller:handleHTTPGlobalErrors', reported);
});
afterEach(() => {
  mainChannel.off('controller:handleHTTPGlobalErrors');
  reported.mockReset();
});

const list = (...members: object[]) => ({ '@type': 'hydra:Collection', 'hydra:member': members });
const hashtag = (id: number, value: string) => ({ '@id': `/hashtags/${id}`, '@type': 'Hashtag', value });

describe('a data store', () => {
  it('asks once for what several want at the same time, and remembers the answer', () => {
    const order: string[] = [];
    const request = { id: 1, success: (model: Hashtag) => void order.push(`success ${model.get('value')}`) };
    const first = mainChannel.request('store:hashtag:getItem', request) as ReturnType<typeof ask>;
    const ask = () => mainChannel.request('store:hashtag:getItem', { ...request, useCache: false, id: 1 });
    first.done(() => void order.push('done'));
    // Joins the pending request in spite of `useCache: false`, which matters only once an answer
    // is known: the same call sends a second request further down.
    void ask();
    expect(sent).toHaveLength(1);
    sent[0]!.answer(hashtag(1, 'energy'));
    // Callers are settled one after the other: the first one's `done` comes before the second
    // one's `success`.
    expect(order).toEqual(['success energy', 'done', 'success energy']);
    void mainChannel.request('store:hashtag:getItem', { id: 1 });
    expect(sent).toHaveLength(1);
    void ask();
    expect(sent).toHaveLength(2);
  });

  it('sends the same change to each of two objects', () => {
    const [a, b] = [Hashtag.findOrCreate({ id: 11 }), Hashtag.findOrCreate({ id: 12 })];
    for (const model of [a, b])
      void mainChannel.request('store:hashtag:update', { model, data: { value: 'x' } });
    expect(sent.map(({ type, url, body }) => [type, url, body])).toEqual([
      ['PATCH', '/rest/hashtags/11', { value: 'x' }],
      ['PATCH', '/rest/hashtags/12', { value: 'x' }],
    ]);
  });

  it('forgets its lists when an item is created, and sends only the fields asked for', () => {
    const collection = new Hashtags();
    void mainChannel.request('store:hashtag:getCollection');
    sent[0]!.answer(list(hashtag(21, 'wind')));
    const created = vi.fn();
    void mainChannel.request('store:hashtag:create', {
      collection,
      data: { value: 'solar', 'options.color': 'red' },
      properties: { value: true },
      success: created,
    });
    expect(sent[1]!.body).toEqual({ value: 'solar' });
    expect(collection).toHaveLength(0);
    sent[1]!.answer(hashtag(22, 'solar'));
    expect(collection.first()).toBe(created.mock.calls[0]![0]);
    void mainChannel.request('store:hashtag:getCollection');
    // Read, create, read: the create made the store forget the first list, so the same question
    // goes out again.
    expect(sent).toHaveLength(3);
  });

  it('reports a failure once to each caller, unless the caller deals with it, and can ask again', () => {
    const refused = { 'hydra:description': 'This hashtag exists' };
    const messages: string[] = [];
    const ask = (prevent: boolean) =>
      mainChannel.request('store:hashtag:getItem', {
        id: 31,
        error(_object, _response, event) {
          messages.push(event.detail.message);
          if (prevent) event.preventDefault();
        },
      });
    const failed = vi.fn();
    void ask(true);
    ask(false).fail(failed);
    sent[0]!.fail(422, refused);
    // One request, two callers: both get the message, but only the first prevents the default, so
    // the general alert hears of it once.
    expect(messages).toEqual(['This hashtag exists', 'This hashtag exists']);
    expect(reported).toHaveBeenCalledTimes(1);
    expect(failed.mock.calls[0]![1]).toMatchObject({ status: 422 });
    void ask(true);
    expect(sent).toHaveLength(2);
  });

  it('spares a destroyed view the answer, and prepares a list without asking', () => {
    const success = vi.fn();
    const settled = vi.fn();
    const request = { id: 41, context: { isDestroyed: () => true }, success };
    mainChannel.request('store:hashtag:getItem', request).done(settled);
    sent[0]!.answer(hashtag(41, 'late'));
    // Destruction holds back `success` only; `done` handlers still run.
    expect([success.mock.calls.length, settled.mock.calls.length]).toEqual([0, 1]);

    const prepared = vi.fn();
    mainChannel
      .request('store:hashtag:getCollection', { returnEmptyCollection: true, query: 'R&D a/b 100%' })
      .done(prepared);
    expect(sent).toHaveLength(1);
    // `&`, the space, `/` and `%` become `%26`, `%20`, `%2F` and `%25`, so the text can't split
    // into further parameters.
    expect((prepared.mock.calls[0]![0] as Hashtags).url()).toContain('q=R%26D%20a%2Fb%20100%25');
  });

  it('asks again after any change, into the list that is shown, and at once for a new item', () => {
    const ask = () => mainChannel.request('store:hashtag:getCollection', { query: 'tide' });
    const answered = vi.fn<(hashtags: Hashtags) => void>();
    ask().done(answered);
    sent[0]!.answer(list(hashtag(51, 'tide'), hashtag(52, 'tides')));
    const shown = answered.mock.calls[0]![0];
    // A changed value may alter which items match `tide`, so updating one item drops the
    // remembered list; 52 is gone from the next answer.
    void mainChannel.request('store:hashtag:update', { id: 52, data: { value: 'wave' } });
    sent[1]!.answer(hashtag(52, 'wave'));
    ask().done(answered);
    sent[2]!.answer(list(hashtag(51, 'tide')));
    expect(answered.mock.calls[1]![0]).toBe(shown);
    expect(shown.pluck('value')).toEqual(['tide']);

    // The listener stands in for a view that holds the list. Once the create is answered, the
    // store reads shown lists again, hence `sent[4]` without a call for it here.
    shown.on('update', () => {});
    void mainChannel.request('store:hashtag:create', { data: { value: 'tidal' } });
    sent[3]!.answer(hashtag(53, 'tidal'));
    sent[4]!.answer(list(hashtag(51, 'tide'), hashtag(53, 'tidal')));
    expect(shown.pluck('value')).toEqual(['tide', 'tidal']);

    // Page 2 no longer fits the key under which the list was remembered. The refresh after the 404
    // therefore renews the page where the list stands, instead of repeating the remembered
    // request.
    void shown.getPage(2);
    sent[5]!.answer(list(hashtag(54, 'tide-mill'), hashtag(55, 'tide-lock')));
    void mainChannel.request('store:hashtag:update', { id: 55, data: { value: 'lock' } }).catch(() => {});
    sent[6]!.fail(404);
    expect(sent[7]!.url).toContain('page=2');
    sent[7]!.answer(list(hashtag(54, 'tide-mill')));
    expect(shown.pluck('value')).toEqual(['tide-mill']);
  });

  it('joins the same change, unless another one was made since', () => {
    const change = (value: string) =>
      mainChannel.request('store:hashtag:update', { id: 61, data: { value } });
    for (const value of ['on', 'on', 'off', 'on']) void change(value);
    // Four calls, three requests: the second `on` joins the first, which is still pending. The
    // last `on` can't, because `off` went out in between and would otherwise be the value that
    // stays.
    expect(sent.map(({ body }) => body)).toEqual([{ value: 'on' }, { value: 'off' }, { value: 'on' }]);
  });

  it('tells a shared failure once, and asks for hashtags by their ids', () => {
    for (let caller = 0; caller < 2; caller++)
      void mainChannel.request('store:hashtag:getCollection', { id: [1, 2] });
    void mainChannel.request('store:hashtag:getCollection', { pageSize: 10_000 });
    sent[0]!.fail(500);
    expect(reported).toHaveBeenCalledTimes(1);
    // Both calls by ids share one request, which asks for everything with `perPage=null`; a page
    // size from the caller is sent as it is. The pattern takes `id` with or without brackets.
    expect(sent.map(({ url }) => decodeURIComponent(url))).toEqual([
      expect.stringMatching(/id(\[\])?=1.*2.*perPage=null/),
      expect.stringContaining('perPage=10000'),
    ]);
  });
});
