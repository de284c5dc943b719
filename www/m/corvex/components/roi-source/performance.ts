import { computed, markRaw, onScopeDispose, ref, shallowRef, watch } from 'vue';
import type { ChartViewOptions } from '@/corvex/components/charts/chart-options';
import { noteInPlace, readPlace } from '@/corvex/helpers/classic-place';
import {
  rendererOf,
  showsAttribute,
  type Preset,
} from '@/corvex/state-modules/modules/roi-sources/chart-model';
import {
  useRoiSources,
  type MonitoringContext,
} from '@/corvex/state-modules/modules/roi-sources/roi-sources';
import { dayjs } from '@/lib/dates';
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

/** What the user asks, in the query of the page around it. */
const PLACE = 'performance';

interface Scale {
  logScale: boolean;
  stacked: boolean;
}

interface Noted extends Partial<MonitoringContext> {
  preset?: Preset;
  scale?: Scale;
}

const today = () => dayjs().format('YYYY-MM-DD');

/** Keeps the ranking and its chart in step with what the user asks. */
export function usePerformance() {
  const roi = useRoiSources();
  const { context } = roi;
  const place = readPlace().get(PLACE);
  const {
    preset: noted = 'top',
    scale: keptScale,
    ...asked
  }: Noted = place ? { to: today(), ...JSON.parse(place) } : {};
  Object.assign(context, asked);
  const chosen = ref<Preset>(noted);
  const presets = computed(() => (context.indicator === 'profitable' ? FOR_YIELDS : PRESETS));
  const preset = computed({
    get: () => (presets.value.includes(chosen.value) ? chosen.value : 'top'),
    set: (name) => (chosen.value = name),
  });
  const isDivided = computed(() => showsAttribute(preset.value, 'projectionL'));
  const isInPeriod = ref(false);
  /** Browsers tell of a year with each of its digits: 0002, 0020, 0202. */
  const isYearTyped = computed(
    () => isInPeriod.value && [context.from, context.to].some((day) => day && day < '1000'),
  );
  const isPeriodValid = computed(
    () => isYearTyped.value || (Boolean(context.from) && context.from <= context.to),
  );
  const state = ref<'waiting' | 'ready' | 'failed'>('waiting');
  const result = shallowRef<Awaited<ReturnType<typeof read>>>();
  const chart = shallowRef<{ key: number; options: ChartViewOptions }>();
  let latest = 0;
  /** A stack on a logarithmic scale would belie its parts: one of the two gives way. */
  const setting = (name: 'logScale' | 'stacked', other: typeof name) =>
    computed({
      get: () => roi.getInternalWidgetModel.config.options[name],
      set(isOn) {
        const options = { [name]: isOn, ...(isOn && { [other]: false }) };
        roi.updateInternalWidgetModelConfig({ config: { options } });
        draw();
      },
    });
  const [logScale, stacked] = [setting('logScale', 'stacked'), setting('stacked', 'logScale')];
  const canStack = computed(() => {
    const { rendererName, cols } = roi.getInternalWidgetModel.config.pivotOptions;
    return rendererName === 'kColumnChart' && cols.length > 1;
  });

  const readScale = (): Scale => ({ logScale: logScale.value, stacked: stacked.value });

  /** Another kind of chart has settings of its own; other figures in the same one keep the user's. */
  function configure(graphPressets: Preset) {
    const kept = result.value
      ? graphPressets === result.value.preset && readScale()
      : graphPressets === noted && keptScale;
    const timeGranularity = roi.getTimeGranularity;
    roi.updateInternalWidgetModelAccordingToGraphPressets({ graphPressets, top: context.top });
    const rows = inUnit(roi.getInternalWidgetModel.config.pivotOptions.rows, timeGranularity);
    roi.updateInternalWidgetModelConfig({
      config: { options: { timeGranularity, ...kept }, pivotOptions: { rows } },
    });
  }

  function draw() {
    const { rows, indicator } = result.value!;
    roi.prepareInternalWidgetModelForDisplay({ typeVal: [VALUE_OF[indicator]] });
    const model = roi.getInternalWidgetModel;
    const { renderers, rendererName, rendererOptions, cols } = model.config.pivotOptions;
    const options = {
      data: markRaw(new Model(chartOf(rows, model))),
      graphType: renderers[rendererName].graphType,
      useOneColor: cols.length === 1,
      logScale: rendererOptions?.chart.logScale,
      stacked: rendererOptions?.chart.stacked,
      keepsOrder: true,
    };
    chart.value = { key: (chart.value?.key ?? 0) + 1, options };
  }

  /** The ranking comes first: the other charts keep to its entries. */
  async function read(turn: number) {
    const asked = { criteria: context.criteria, indicator: context.indicator, preset: preset.value };
    const [ranking, view] = await Promise.all([
      roi.fetchData({ graphPressets: 'top' }),
      rendererOf(asked.preset).load(),
    ]);
    if (turn !== latest) return undefined;
    const entries = entriesOf(ranking);
    context.critKeys = entries.map(({ key }) => key);
    const isRanking = asked.preset === 'top' || entries.length === 0;
    const rows = isRanking ? ranking : await roi.fetchData({ graphPressets: asked.preset });
    return { ...asked, entries, rows, view: markRaw(view) };
  }

  /** The perimeter has only the chosen values of a criterion that filters; the others are asked for apart. */
  async function readChoices() {
    await roi.fetchPerimeter();
    for (const key of Object.keys(roi.getArangoFiltersFromContext))
      await roi.fetchPerimeterValuesByKey({ key });
  }

  async function load() {
    if (isYearTyped.value) return;
    const turn = ++latest;
    state.value = isPeriodValid.value ? 'waiting' : 'ready';
    if (!isPeriodValid.value) return;
    try {
      // One after the other, so that a service that is down says so once.
      if (roi.perimeterKeys.length === 0) await roi.fetchPerimeterKeys();
      const found = await read(turn);
      if (!found || turn !== latest) return;
      configure(found.preset);
      result.value = found;
      draw();
      state.value = 'ready';
      await readChoices();
    } catch {
      if (turn === latest) state.value = 'failed';
    }
  }

  /** A reload leads to the same figures. A period up to today stays one. */
  function notePlace() {
    if (!isPeriodValid.value || isYearTyped.value) return;
    const to = context.to === today() ? undefined : context.to;
    const question: Noted = {
      ...context,
      critKeys: undefined,
      to,
      preset: preset.value,
      scale: result.value ? readScale() : keptScale,
    };
    noteInPlace({ [PLACE]: JSON.stringify(question) });
  }

  const question = () => JSON.stringify([{ ...context, critKeys: undefined }, preset.value]);
  roi.initInternalWidgetModel({ displayLimit: context.top, timeGranularity: roi.getTimeGranularity });
  watch([question, isYearTyped], load, { immediate: true });
  watch([question, isYearTyped, logScale, stacked], notePlace, { immediate: true });
  onScopeDispose(() => latest++);
  return {
    preset,
    presets,
    isDivided,
    isInPeriod,
    isPeriodValid,
    state,
    result,
    chart,
    logScale,
    stacked,
    canStack,
    load,
  };
}
