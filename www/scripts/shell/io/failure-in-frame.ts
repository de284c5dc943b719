import { answerIn, ServerFailure } from '@/lib/server';

/**
 * Why a frame doesn't show what it was to load, if so. Not every browser tells the status; but what the platform refuses,
 * it refuses in JSON.
 */
export function failureIn(frame: HTMLIFrameElement): ServerFailure | undefined {
  const answer = answerIn(frame);
  const type = frame.contentDocument?.contentType;
  return type && type !== 'application/json' && answer.status < 400 ? undefined : new ServerFailure(answer);
}
