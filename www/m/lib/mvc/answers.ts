/** How many changes the server has confirmed to this page. What was read before the last one may be out of date. */
let changes = 0;

export const countChanges = () => changes;

export function noteChange(): void {
  changes += 1;
}

/** A server in trouble may well answer 200, with nothing or with `{}`. */
export function isSomething(answer: unknown): boolean {
  if (answer === null || answer === undefined || answer === '') return false;
  return typeof answer !== 'object' || Array.isArray(answer) || Object.keys(answer).length > 0;
}

export const isRecord = (answer: unknown): answer is Record<string, unknown> =>
  typeof answer === 'object' && isSomething(answer) && !Array.isArray(answer);

/** The settings by which a request fails when its answer isn't what was asked for, before anybody takes it. */
export function expecting(accepts: (answer: unknown) => boolean) {
  const parse = (text: string) => {
    const answer: unknown = text === '' ? null : JSON.parse(text);
    if (!accepts(answer)) throw new Error("The answer isn't what was asked for");
    return answer;
  };
  return { dataType: 'json', converters: { 'text json': parse } };
}
