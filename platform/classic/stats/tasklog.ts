/*
 * Produces the log of background tasks as data for the client, from a fixed table of tasks and
 * states, not from real runs. Each task gets one run for each state listed, and the position of
 * the state picks the account. Times are computed back from the present moment, so the log looks
 * recent whenever it is asked for.
 */
import type { TaskLog, TaskRun } from '@classic/mod/admin/task-log';
import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';
import { words } from '../../core/words';
import { ACCOUNTS } from '../main/band';
import { dateTime } from '../pieces/page';

const STATES = {
  done: words('Done', 'Terminée'),
  running: words('Running', 'En cours'),
  error: words('Failed', 'En échec'),
};

/** Each task with how its last run went, account by account. */
const TASKS = {
  collect: { name: words('Collection of sources', 'Collecte des sources'), states: ['running', 'done'] },
  index: { name: words('Indexing', 'Indexation'), states: ['done', 'done'] },
  newsletters: {
    name: words('Sending of newsletters', 'Envoi des newsletters'),
    states: ['done', 'error'],
  },
  purge: { name: words('Purge of old documents', 'Purge des anciens documents'), states: ['done'] },
} as const;

function runOf(call: Call, task: keyof typeof TASKS, index: number, beginTime: number): TaskRun {
  const { name, states } = TASKS[task];
  const status = states[index]!;
  // In seconds, from the length of the task's key: collect at index 1 gives 60 * (7 + 1) = 480,
  // shown as 8 min. A running task gets false, which leaves the time label empty and, when spread,
  // adds no end time.
  const time = status !== 'running' && 60 * (task.length + index);
  return {
    label: call.say(name),
    status,
    statusLabel: call.say(STATES[status]),
    asp: states.length > 1,
    accountLabel: Object.values(ACCOUNTS)[index]!,
    time,
    timeLabel: time ? `${time / 60} min` : '',
    beginTime,
    beginTimeLabel: `${call.say(words('Start:', 'Début :'))} ${dateTime(call, beginTime)}`,
    ...(time && {
      endTime: beginTime + time,
      endTimeLabel: `${call.say(words('End:', 'Fin :'))} ${dateTime(call, beginTime + time)}`,
    }),
  };
}

export default {
  data(call) {
    const now = Math.floor(Date.now() / 1000);
    const tasks = (Object.keys(TASKS) as (keyof typeof TASKS)[]).map((task, place) => {
      const runs = TASKS[task].states.map((_state, index) => {
        // Runs start at steps of 900 seconds, three steps for each task, so with two states at
        // most no two begin together: place 1 and index 1 give 4500 seconds ago. The longest run
        // lasts 720 seconds, so finished ones end before now.
        const beginTime = now - 900 * (1 + 3 * place + index);
        // Nested by account, then by start time. A task must not list more states than there are
        // accounts, or the key would be undefined.
        return [Object.keys(ACCOUNTS)[index], { [beginTime]: runOf(call, task, index, beginTime) }];
      });
      return [task, Object.fromEntries(runs)];
    });
    const qivTaskLog: TaskLog = {
      askedTimeLabel: `${call.say(words('Asked on', 'Demandé le'))} ${dateTime(call, now)}`,
      lastUpdateTimeLabel: `${call.say(words('Last updated on', 'Dernière mise à jour le'))} ${dateTime(call, now - 120)}`,
      aspAccountId: false,
      qivTaskList: Object.fromEntries(tasks),
    };
    return { YUIParam: { qivTaskLog } };
  },
} satisfies ClassicModule;
