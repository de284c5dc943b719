import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { showFragment } from '@classic/shell/markup/fragments';
import { settings } from '@classic/shell/settings';
import { html } from '@/lib/html';
import { $ } from '@/lib/mvc';
import { AbstractGraphic, type GraphicConfig } from './abstract-graphic';
import { Chart } from './chart/chart';
import { MoodChart } from './chart/mood-chart';
import { TagCloud } from './cloud/tag-cloud';
import { ColorMap } from './color-map/color-map';
import { Flare } from './concept-graph/flare';
import { createQivGraphic, isOfRealTypeFlashChart } from './factory';

class Plain extends AbstractGraphic<string> {
  constructor(cfg: GraphicConfig<string>) {
    // The spread comes last, so a test can still name another anchor.
    super({ anchor: '#place', ...cfg });
    this.loadGraph();
  }

  render() {
    // When beginDrawing returns nothing, the chain stops there: the data isn't read and nothing is
    // appended.
    this.beginDrawing()?.node.append(this.getData()!);
  }
}

/**
 * Looked up at each call, because tests replace the whole body and an element kept from before
 * would be detached.
 */
const place = () => document.querySelector<HTMLElement>('#place')!;
/** The requests that were sent, to be answered by hand. */
let requests: { url?: string; data: unknown; answer(status: number, body?: unknown): Promise<void> }[];

vi.useFakeTimers();

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  showFragment(document.body, html`<main><div id="place"></div></main>`);
  requests = [];
  vi.spyOn($, 'ajax').mockImplementation((options?: JQuery.AjaxSettings) => {
    const end = (status: number, body: unknown) => {
      const responseText = typeof body === 'string' ? body : JSON.stringify(body);
      // jQuery takes one complete callback or an array of them; flattening handles both, and the
      // first is called.
      Reflect.apply([options!.complete].flat()[0]!, null, [{ status, statusText: '', responseText }]);
    };
    const answer = async (status: number, body: unknown = '') => {
      end(status, body);
      // Lets promise callbacks and timers of up to 1 ms run, so a test can check the page right
      // after awaiting the answer.
      await vi.advanceTimersByTimeAsync(1);
    };
    requests.push({ url: options!.url, data: options!.data, answer });
    // Aborting ends the request through the same complete callback, with status 0.
    return Object.assign(Object.create(null), { abort: () => end(0, '') });
  });
});

afterEach(() => {
  vi.restoreAllMocks();
  // Restoring the mocks doesn't undo a plain assignment, so the themes would leak into the next
  // test.
  delete settings.THEMES;
});

describe('the base', () => {
  it('takes the default, then the theme, then its configuration', () => {
    settings.THEMES = {
      Qiv: {
        global: { paletteCustom: 'a,b,c', baseFontSize: 0, baseFont: 'serif' },
        fusionchart: { baseFont: 'mono' },
      },
    };
    // Blank and zero values don't override: the palette '' yields to the theme's, and the theme's
    // size 0 to the default 10.
    expect(new Plain({ paletteCustom: '', zoom: 0 })).toMatchObject({
      paletteCustom: ['a', 'b', 'c'],
      baseFontSize: 10,
      baseFont: 'serif',
      zoom: 1.5,
    });
    expect(new Plain({ keyTheming: '' }).paletteCustom).toEqual(['FF00FF', '00FFFF']);
    expect([new Chart({}).baseFont, new Chart({ baseFont: 'own' }).baseFont]).toEqual(['mono', 'own']);
  });

  it('sends a query that holds a "?", offers to try again, and shows the answer asked for last', async () => {
    const graphic = new Plain({ url: 'mod=nlyz&req=why?' });
    await vi.advanceTimersByTimeAsync(1);
    expect([requests[0]!.url!.split('?')[0], place().querySelectorAll('.waiting').length]).toEqual([
      '/mod.php',
      1,
    ]);
    expect(requests[0]!.data).toContain('req=why?');
    await requests[0]!.answer(500);
    place().querySelector<HTMLElement>('.error_io button')!.click();
    graphic.loadGraph();
    // Request 1 came from the retry button and 2 from loadGraph. The newer is answered first, so
    // the older answer arrives last and must be dropped.
    await requests[2]!.answer(200, { YUIParam: { graphData: 'last' } });
    await requests[1]!.answer(200, { YUIParam: { graphData: 'first' } });
    expect(place().textContent).toBe('last');

    graphic.loadGraph();
    await requests[3]!.answer(200, { respType: 'error', YUIParam: { error: 'Refused' } });
    // A refusal keeps the earlier drawing and ends the busy state; its text goes to a dialog.
    expect([place().textContent, place().ariaBusy ?? null]).toEqual(['last', null]);
    expect(document.querySelector('.labelDialogInform')!.textContent).toBe('Refused');
  });

  it('gives way to the next graphic in its element', async () => {
    const slow = new Plain({ url: 'mod=nlyz' });
    await vi.advanceTimersByTimeAsync(1);
    new Plain({ data: 'next' }).loadGraph();
    await requests[0]!.answer(200, { YUIParam: { graphData: 'slow' } });
    // Cleaning the displaced graphic must not empty the element that now belongs to another.
    slow.clean();
    expect(place().textContent).toBe('next');
  });

  it('draws in the markup that follows the script that made it', async () => {
    const graphic = new Plain({ data: 'drawn' });
    showFragment(document.body, html`<div id="place"></div>`);
    await vi.advanceTimersByTimeAsync(1);
    expect([place().textContent, graphic.getAnchorNode()]).toEqual(['drawn', place()]);
  });

  it('asks again while the server computes, outlives a failure, and ends with its page', async () => {
    const graphic = new Plain({ url: 'mod=nlyz&nid=4', in_progress: 1, progress: 40 });
    // 1 ms for the deferred start and 4000 for the first poll.
    await vi.advanceTimersByTimeAsync(4001);
    expect(place().textContent).toContain('40%');
    expect(requests).toMatchObject([{ url: '/ajax.php', data: expect.stringContaining('nid=4') }]);
    await requests[0]!.answer(500);
    await vi.advanceTimersByTimeAsync(4000);
    await requests[1]!.answer(200, '<p>ready</p>');
    expect(place().textContent).toBe('ready');

    graphic.loadGraph();
    await vi.advanceTimersByTimeAsync(1);
    showFragment(document.body, html``);
    // Longer than two polling intervals, so a poll that outlived the page would show up as a third
    // request.
    await vi.advanceTimersByTimeAsync(9000);
    expect(requests).toHaveLength(2);
  });
});

describe('the factory', () => {
  it.each([
    ['cloud', undefined, TagCloud, false],
    ['TagCloud', undefined, TagCloud, true],
    ['flare', undefined, Flare, false],
    ['colormap', undefined, ColorMap, false],
    ['fusionchart', 'mood', MoodChart, true],
    ['fusionchart', 'Line', Chart, true],
    ['gis', undefined, Chart, true],
  ])('makes "%s" (%s), which says when it has nothing to show', (type, graphType, Class, isOfKit) => {
    // Comparing constructors is stricter than instanceof: a subclass would fail.
    expect(createQivGraphic(type, { anchor: '#place', graphType })!.constructor).toBe(Class);
    expect([isOfRealTypeFlashChart(type), place().querySelectorAll('.graphic-empty').length]).toEqual([
      isOfKit,
      1,
    ]);
  });

  it('writes a type of the kit into the record', () => {
    const cfg = { anchor: '#place' };
    createQivGraphic('MSLine', cfg);
    // The factory changes the record it was given, so the caller's own object is checked.
    expect(cfg).toMatchObject({ graphType: 'MSLine', width: 700, graphId: 'charts' });
  });
});
