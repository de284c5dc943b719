/*
 * Works out the indexing runs of one day from the daily figures of the watched sources and sends
 * them as a chart and as table data. `sub_indexation_time` settles the server and the day,
 * `runsOf` deals the day's pages out over its runs, and chart and table are both made from that
 * one list. Nothing is stored: the runs follow from the sources, the day and the clock.
 */
import type { Run, RunsData } from '@classic/mod/sources/monitoring/protocol';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import { Dice } from '../../data/dice';
import { between, DAY, dayNumber, rounded, sum, type WatchedSource } from '../../data/source-work';
import { chartXml } from '../pieces/graphics';
import { label } from '../pieces/labels';
import { askedServer } from '../pieces/monitoring';
import { js } from '../pieces/script';

/**
 * With six runs a day they begin four hours apart. The dealing below needs a number that shares no
 * factor with 5.
 */
const RUNS = 6;
const PALETTE = ['0b6e82', 'b24a1e'];

/** What a day brought is dealt out over its runs. Of today there are those that have begun; the last one still runs. */
function runsOf(call: Call, sources: WatchedSource[], day: number): Run[] {
  const dice = new Dice(day);
  const starts = Array.from({ length: RUNS }, (_, index) => (day + index / RUNS) * DAY).filter(
    (start) => start <= call.world.now,
  );
  const runs = starts.map((timeStarted, index): Run => {
    const raws = sources.flatMap((source) =>
      between(source, day).flatMap(({ indexed, dpu }) => {
        // `index * 5 + day` modulo 6 gives each run a different offset from 0 to 5, so the
        // rounded-down shares add up to `indexed` exactly. With 8 pages on a day divisible by 6
        // the offsets are 0, 5, 4, 3, 2, 1 and the shares 1, 2, 2, 1, 1, 1.
        const nbPages = Math.floor((indexed + ((index * 5 + day) % RUNS)) / RUNS);
        // A source without pages is left out of the run. This also covers `indexed` being 0, which
        // would otherwise divide by zero.
        return nbPages
          ? [
              {
                name: source.name,
                deleted: source.deleted,
                nbPages,
                index_time: rounded((dpu * nbPages) / indexed),
              },
            ]
          : [];
      }),
    );
    const nbDocs = sum(raws, ({ nbPages }) => nbPages);
    // The running run has no end and no error, and so draws no dice. Being the last, it shifts no
    // draw of the runs before it.
    const isRunning = day === dayNumber(call.world.now) && index === starts.length - 1;
    const error = words(
      'The index was locked: the run ended early.',
      'L’index était verrouillé : le passage s’est arrêté plus tôt.',
    );
    return {
      raws,
      globalData: {
        timeStamp: timeStarted,
        timeStarted,
        timeEnded: isRunning ? undefined : timeStarted + nbDocs * 9 + dice.between(60, 400),
        nbDocs,
        errorIndexation: !isRunning && dice.chance(0.06) ? call.say(error) : undefined,
        processTime: sum(raws, ({ index_time }) => index_time),
      },
    };
  });
  // Empty runs go last, because the index above must count every start. The running run can be
  // among those dropped.
  return runs.filter(({ globalData }) => globalData.nbDocs > 0);
}

export default {
  sub_indexation_time(call) {
    call.need('admin');
    const { server, isTest, sources } = askedServer(call);
    // Noon is the same day in nearly every time zone.
    const key = call.asked.number('seekPreviousDay') ?? (dayNumber(call.world.now) + 0.5) * DAY;
    // Any moment of a day selects it, but `key` goes back as it came, since both tables of the
    // answer are filed under it.
    const runs = runsOf(call, sources, dayNumber(key));
    const table = `sub_indexation_time_${server.id}_${isTest ? 'test' : 'active'}`;
    // The first colour marks a run that has ended, the second one that is still going.
    const column = ({ globalData: { nbDocs, timeStamp, timeEnded } }: Run) => ({
      value: nbDocs,
      color: PALETTE[timeEnded ? 0 : 1],
      onclick: js`Qiv.getWidgetManager().getWidgetWithId(${table}, 'dataTable').setToTimeStamp(${timeStamp})`,
    });
    const dataForDay = chartXml({
      categories: runs.map(({ globalData }) =>
        new Date(globalData.timeStarted * 1000).toTimeString().slice(0, 5),
      ),
      series: [{ name: label(call, 'indx_day'), values: runs.map(column) }],
      yTitle: label(call, 'indx_day'),
      settings: { showLegend: 0, rotateLabels: 0, yAxisMinValue: 1 },
    });
    // Without runs both tables are missing, as spreading false adds nothing. The same check makes
    // `runs.at(-1)!` valid.
    const data: RunsData = {
      globalData: { palette: PALETTE },
      currentDayTimeStamp: key,
      ...(runs.length > 0 && {
        monitoringTab: { [key]: { data: runs, lastTimeStampWithData: runs.at(-1)!.globalData.timeStamp } },
        graphData: { [key]: { dataForDay } },
      }),
    };
    return { YUIParam: { data } };
  },
} satisfies ClassicModule;
