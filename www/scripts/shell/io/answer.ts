import { hasUnit, loadUnit } from '@classic/shell/loader';
import { loadScript, loadStyle, runScript } from '@classic/shell/scripts';
import { pageState } from '@classic/shell/page-state';
import { platformUrl } from './addresses';
import { RequestFailure } from './failure';
import type { IoResponse } from './transport';

/** What the shell reads of any payload. */
interface CommonPayload {
  error?: string;
  /** The title above `error`. */
  label?: string;
  /** The name of the form's field that `error` is about. */
  field?: string;
  /** What an upload has brought about. */
  message?: string;
  base_url?: string;
}

/** What the dynamic pages answer. */
export interface JsonAnswer<Payload = object> {
  respType?: 'OK' | 'error' | 'warning' | 'missing_info' | 'ko';
  YUIParam?: Payload & CommonPayload;
  html?: string;
  /** Both panes, when both were asked for. */
  left?: string;
  right?: string;
  /** Runs once the files are loaded, before the markup is shown. */
  js?: string;
  jsFiles?: string[];
  cssFiles?: string[];
}

/** An answer behind getters, as the server's scripts take it. */
export class JSONAnswer {
  constructor(readonly resp: JsonAnswer) {}

  getRespType = () => this.resp.respType;
  getYUIParam = () => this.resp.YUIParam;
  getHtml = () => this.resp.html;
  getJS = () => this.resp.js;
  getJSFiles = () => this.resp.jsFiles;
  getCSSFiles = () => this.resp.cssFiles;
}

/** The files that the page has, by the names that answers give them. */
export const loadedFiles: string[] = [];

export const getFilesToLoad = (files: unknown): string[] =>
  Array.isArray(files) ? files.filter((file) => file && !loadedFiles.includes(file)) : [];

export function addToFilesLoaded(files: string | string[]): void {
  loadedFiles.push(...new Set(getFilesToLoad([files].flat())));
}

/** "scripts/…/<unit>.js" is one of our units; every other file is the server's. */
export async function loadScriptFile(file: string): Promise<void> {
  const unit = /(?:^|\/)scripts\/(?:[\w-]+\/)*([\w-]+)\.js(?:\?|$)/.exec(file)?.[1];
  await (unit && hasUnit(unit) ? loadUnit(unit) : loadScript(platformUrl(file)));
  addToFilesLoaded(file);
}

function decode(text: string): JsonAnswer | undefined {
  try {
    const answer: unknown = JSON.parse(text);
    return typeof answer === 'object' && answer !== null ? answer : undefined;
  } catch (error) {
    console.warn('JSON Parse failed!', error);
    return undefined;
  }
}

export interface AnswerSteps {
  /** Asked before anything of the answer runs: a newer one may have taken its place. */
  isWanted?(answer: JsonAnswer): boolean;
  /** What the answer's script has to wait for, if anything. */
  whenReady?(): Promise<void> | undefined;
  success(answer: JsonAnswer): void;
  failure(failure: RequestFailure): void;
}

/** Starts an answer's styles and runs its script. */
export function runAnswer(answer: JsonAnswer): void {
  for (const file of getFilesToLoad(answer.cssFiles)) {
    loadStyle(platformUrl(file)).then(() => addToFilesLoaded(file), console.warn);
  }
  if (answer.js) runScript(answer.js);
}

/** The one order of all answers: refusal, script files, styles, script, the caller, the base query. */
export function processAnswer(response: IoResponse, steps: AnswerSteps): void {
  const answer = decode(response.responseText);
  if (!answer) return steps.failure(new RequestFailure('unreadable', response));
  if (answer.respType === 'error') return steps.failure(new RequestFailure('refused', response, answer));
  const finish = () => {
    if (steps.isWanted?.(answer) === false) return steps.failure(new RequestFailure('aborted', response));
    runAnswer(answer);
    steps.success(answer);
    if (answer.YUIParam?.base_url) pageState.baseUrl = answer.YUIParam.base_url;
  };
  const finishWhenReady = () => {
    const wait = steps.whenReady?.();
    if (wait) void wait.then(finish);
    else finish();
  };
  const files = getFilesToLoad(answer.jsFiles);
  // Without a wait, so that a request that blocks has its answer when it returns.
  if (files.length === 0) return finishWhenReady();
  Promise.all(files.map(loadScriptFile)).then(finishWhenReady, (error: unknown) => {
    console.warn(error);
    steps.failure(new RequestFailure('unreachable', { ...response, status: 0 }));
  });
}
