/* What the platform tells about the work of its source servers. */
import type { Flag } from '@classic/shell/settings';
import type { TableData } from '@classic/widget/data-table/data-table';
import type { Id } from '@/lib/mvc';

/** What the rows of the indexation and of the scripts have in common. */
export type SourceRow = {
  /** A source of the cloud service that the platform doesn't know yet has none. */
  sourceid?: Id;
  src_mode: string;
  /** The name of its mode. */
  mode?: string;
  /** The number of its web domains, or the name of its one domain. */
  nbdom?: number | string;
};

export interface StateMessage {
  status: number | string;
  message: string;
  nb_occurs?: number;
}

export type IndexationRow = SourceRow & {
  src_name: string;
  key: string;
  /** 2 for an error, 1 for a warning. */
  status?: number | string;
  /** When that state began, in milliseconds. */
  since?: number;
  messages?: StateMessage[];
  /** From -2 to 2. */
  trend?: number;
  /** Documents: of the last day, and since the beginning. */
  indx_day?: number;
  indx: number;
  fail: number;
  /** Pages that wait to be read. */
  work: number;
  consumptionDPU?: number;
  consumptionDPUMonth?: number;
  consumptionDPUBegin?: number;
};

export interface IndexationData extends TableData<IndexationRow> {
  /** The day and the month of the figures, as they are shown. */
  globalData?: { date?: string; dateMonthStat?: string };
}

export type ScriptRow = SourceRow & {
  name: string;
  sourcekey: string;
  nb_queries: number;
  nb_errors: number;
  /** In seconds. */
  avg_time: number;
  avg_results: number;
};

/** `index_time` is in DPU. */
export type RunRow = { name: string; deleted?: boolean; nbPages: number; index_time: number };

/** Its times are seconds. */
export interface Run extends TableData<RunRow> {
  globalData: {
    timeStamp: number | string;
    timeStarted: number;
    /** Missing while it runs. */
    timeEnded?: number;
    nbDocs: number;
    errorIndexation?: string;
    processTime: number;
  };
}

/** The runs by day; a day's key is a moment of it, in seconds. */
export interface RunsData {
  /** The colours of finished runs and of the one in progress. */
  globalData?: { palette?: string[] };
  monitoringTab?: Record<string, { data: Run[]; lastTimeStampWithData?: number | string } | undefined>;
  graphData?: Record<string, { dataForDay: string } | undefined>;
  currentDayTimeStamp?: number;
}

export type IncidentRow = {
  idReport: Id;
  sourceKey: Id;
  label: string;
  status: string;
  status_num: number | string;
  lastDate: number;
  lastAuthor: string;
  support?: Flag;
};

export type NoteRow = { author: string; date: number; discussion: string; support?: Flag; private?: Flag };

export interface IncidentData extends TableData<NoteRow> {
  globalData?: {
    label: string;
    url?: string;
    type?: string;
    mode?: string;
    creation_date?: number;
    modification_date?: number;
    status_num?: number | string;
  };
}

export interface SummaryData {
  index?: {
    date?: string;
    GlobalStats?: {
      nbSources?: number;
      nbDocsDay?: number;
      nbErrors?: number;
      nbDocs?: number;
      /** Bytes. */
      memory?: number;
      consumptionDPU?: number;
      consumptionDPUMonth?: number;
      /** In milliseconds. */
      dateMonthStat?: number;
    };
    consumption?: TableData;
    consumptionMonth?: TableData;
    sourcesError?: { name: string; message: string }[];
  };
  script?: {
    dayStats?: { nb_sources?: number; nb_queries?: number; nb_errors?: number; top_queries?: TableData };
    billStats?: { dateMonthStat?: string | number; nb_queries?: number; top_queries?: TableData };
  };
}

declare module '@classic/shell/io/ask' {
  interface Actions {
    'sources.sub_indexation_time': {
      fields: { section: 'monitoring'; db: Id; test: 0 | 1; current_path?: string; seekPreviousDay?: number };
      payload: { data?: RunsData };
    };
    'sources.adddiscussiononincident': {
      fields: { section: 'monitoring'; sourceKey: Id; incident_id: Id; discussion: string };
      payload: { data?: { status?: boolean } };
    };
  }
}

export const MONITORING = { mod: 'sources', section: 'monitoring' } as const;

/** Tells the server where the user is. */
export const pathOf = (subSection: string) => JSON.stringify({ ...MONITORING, sub_section: subSection });
