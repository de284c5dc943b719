import type { HttpMethod } from '@/corvex/stores/server-call';
import type { FailedResponse } from '@/corvex/stores/store-request';
import { $, isRecord } from '@/lib/mvc';
import { getQivRestUrl } from '@/lib/helpers-urls';

/** A request past the data stores: nothing remembers its answer, and its failure is the caller's to tell. */
export async function askServer<T>(method: HttpMethod, path: string, body?: object): Promise<T> {
  return (await $.ajax({
    method,
    url: getQivRestUrl(path),
    dataType: 'json',
    ...(body && { data: JSON.stringify(body), contentType: 'application/json' }),
  })) as T;
}

export async function askForList<T>(path: string): Promise<T[]> {
  const answer = await askServer<{ 'hydra:member'?: T[] } | null>('GET', path);
  if (!answer?.['hydra:member']) throw new Error(`${path} answered no list`);
  return answer['hydra:member'];
}

export interface Violation {
  propertyPath: string;
  message: string;
}

const bodyOf = (failure: unknown) =>
  ((failure as FailedResponse | undefined)?.responseJSON ?? {}) as Record<string, unknown>;

/** The values that the server refused. */
export function violationsOf(failure: unknown): Violation[] {
  const { violations } = bodyOf(failure);
  return Array.isArray(violations) ? (violations as Violation[]).filter(isRecord) : [];
}

/** Why a request failed, in the server's words; empty when it didn't say. */
export function reasonOf(failure: unknown): string {
  const description = bodyOf(failure)['hydra:description'];
  return violationsOf(failure)[0]?.message ?? (typeof description === 'string' ? description : '');
}
