/*
 * Checks that charts and details agree: a bar that stands for a number of documents must lead to
 * just as many. Each case creates a widget over REST, reads a chart from its data, follows the
 * link of a bar and counts the documents in the answer.
 */
import { expect, it } from 'vitest';
import { useClassicPage } from '@classic/page/classic-page.testing';
import { fetchAnswer } from '@classic/shell/io/ask';
import { readKitXml } from '@classic/widget/graphic/chart/kit-data';
import type { LabAction } from '@classic/widget/lab/protocol';
import { $ } from '@/lib/mvc';
import type { LabPayload } from './lab-widget';

useClassicPage();

type Payload = LabPayload & {
  myChartParams?: Record<string, string>;
  myCloudData?: { data: { id: string }[] };
};

async function widgetOf(identifier: string) {
  const made: { '@id': string } = await $.ajax({
    url: '/rest/widgets',
    type: 'POST',
    contentType: 'application/json',
    data: JSON.stringify({ identifier, area: '3' }),
  });
  const boxId = made['@id'].split('/').at(-1);
  return async (fields = {}) =>
    (await fetchAnswer<Payload>('ajax.php', { mod: 'nlyz', getWidgetData: 1, boxId, ...fields })).YUIParam;
}

it.each([
  ['nlyz.opinion', 'p_data'],
  ['nlyz.opinion', 'd_data'],
  ['nlyz.buzz', 's_data'],
  ['nlyz.posts', 'ht_data'],
])('a new widget %s leads from a bar of %s to the documents that it counted', async (identifier, chart) => {
  const ask = await widgetOf(identifier);
  // Widgets with a cloud are asked again for their first buzz; for the others the key is left out.
  const buzz = (await ask()).myCloudData?.data[0]?.id;
  const { myChartParams } = await ask(buzz ? { key: buzz } : {});
  // Skips bars of zero or without a value.
  const { value: count, link } = readKitXml(myChartParams![chart]!)!.series[0]!.points.find(
    ({ value }) => value,
  )!;
  // The link is a script call such as f(1, "{...}"). Its arguments, put in brackets, parse as a
  // JSON array, and the second is itself JSON text, hence the second parse.
  const [, action] = JSON.parse(`[${/\((.*)\)/.exec(link!)![1]}]`);
  const { key, bid, name, value }: LabAction = JSON.parse(action);
  const { myDetail } = await ask({ key: key ?? bid, meta: name, value });
  expect(myDetail!.data).toHaveLength(count!);
});
