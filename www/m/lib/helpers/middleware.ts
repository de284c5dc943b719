type Step<Args extends unknown[]> = (...args: [...Args, next: (...results: unknown[]) => void]) => void;
type Final<Args extends unknown[]> = (...args: [...Args, ...results: unknown[]]) => void;

/** A chain of steps, each of which decides when the next one runs. @public */
export default class Middleware<Args extends unknown[] = []> {
  private run = (_args: Args, done: (results: unknown[]) => void): void => done([]);

  use(step: Step<Args>): void {
    const previous = this.run;
    this.run = (args, done) => previous(args, () => step(...args, (...results) => done(results)));
  }

  /** Runs the steps with the arguments, then the last argument with what the last step passed on. */
  go(...parameters: [...Args, Final<Args>]): void {
    const args = parameters.slice(0, -1) as Args;
    const final = parameters.at(-1) as Final<Args>;
    this.run(args, (results) => final(...args, ...results));
  }
}
