import { computed, markRaw, onScopeDispose, ref, shallowRef, watch } from 'vue';
import { showsAttribute, type Preset } from '@/corvex/state-modules/modules/roi-sources/chart-model';
import { useRoiSources } from '@/corvex/state-modules/modules/roi-sources/roi-sources';
import type { NormalizedRow } from '@/corvex/state-modules/modules/roi-sources/rows';
import { Model } from '@/lib/mvc';
import { chartOf, entriesOf, inUnit, VALUE_OF } from './figures';

const PRESETS: Preset[] = [
  'top',
  'criteria',
  'criteria-projection',
  'projection',
  'projection-criteria',
  'timeserieAgg',
  'timeserie',
  'time-criteria-projection',
  'time-projection-criteria',
];

/** Yields can't be added up over entries or over time. */
const FOR_YIELDS = PRESETS.slice(0, 3);

/** Keeps the ranking and its chart in step with what the user asks. */
export function usePerformance() {
  const roi = useRoiSources();
  const { context } = roi;
  const chosen = ref<Preset>('top');
  const presets = computed(() => (context.indicator === 'profitable' ? FOR_YIELDS : PRESETS));
  const preset = computed({
    get: () => (presets.value.includes(chosen.value) ? chosen.value : 'top'),
    set: (name) => (chosen.value = name),
  });
  const isDivided = computed(() => showsAttribute(preset.value, 'projectionL'));
  const isPeriodValid = computed(() => Boolean(context.from) && context.from <= context.to);
  const state = ref<'waiting' | 'ready' | 'failed'>('waiting');
  const result = shallowRef<Awaited<ReturnType<typeof read>>>();
  let latest = 0;

  async function draw(rows: NormalizedRow[]) {
    const { top, indicator } = context;
    const timeGranularity = roi.getTimeGranularity;
    roi.initInternalWidgetModel({ displayLimit: top, timeGranularity });
    roi.updateInternalWidgetModelAccordingToGraphPressets({ graphPressets: preset.value, top });
    const { pivotOptions } = roi.getInternalWidgetModel.config;
    roi.updateInternalWidgetModelConfig({
      config: { pivotOptions: { rows: inUnit(pivotOptions.rows, timeGranularity) } },
    });
    roi.prepareInternalWidgetModelForDisplay({ typeVal: [VALUE_OF[indicator]] });
    const data = markRaw(new Model(chartOf(rows, roi.getInternalWidgetModel)));
    const { load, graphType } = pivotOptions.renderers[pivotOptions.rendererName];
    return {
      view: markRaw(await load()),
      options: { data, graphType, useOneColor: pivotOptions.cols.length === 1 },
    };
  }

  /** The ranking comes first: the other charts keep to its entries. */
  async function read(turn: number) {
    const { criteria, indicator } = context;
    const ranking = await roi.fetchData({ graphPressets: 'top' });
    if (turn !== latest) return undefined;
    const entries = entriesOf(ranking);
    context.critKeys = entries.map(({ key }) => key);
    const isRanking = preset.value === 'top' || entries.length === 0;
    const rows = isRanking ? ranking : await roi.fetchData({ graphPressets: preset.value });
    return { turn, criteria, indicator, entries, chart: await draw(rows) };
  }

  async function load() {
    const turn = ++latest;
    state.value = isPeriodValid.value ? 'waiting' : 'ready';
    if (!isPeriodValid.value) return;
    try {
      // One after the other, so that a service that is down says so once.
      if (roi.perimeterKeys.length === 0) await roi.fetchPerimeterKeys();
      const found = await read(turn);
      if (turn !== latest) return;
      result.value = found;
      state.value = 'ready';
      await roi.fetchPerimeter();
    } catch {
      if (turn === latest) state.value = 'failed';
    }
  }

  const question = () => JSON.stringify([{ ...context, critKeys: undefined }, preset.value]);
  watch(question, load, { immediate: true });
  onScopeDispose(() => latest++);
  return { preset, presets, isDivided, isPeriodValid, state, result, load };
}
