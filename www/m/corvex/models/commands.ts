import type * as Dialogs from '@/corvex/helpers/model-dialogs';
import { loadModule } from '@/lib/modules';

/**
 * Runs a command of a model with the module that holds its code. Models come in long lists on every page: what a
 * click on one of them may need is loaded with the click.
 */
export function runWith<T>(id: string, run: (module: T) => unknown): void {
  loadModule<T>(id)
    .then(run)
    .catch((error: unknown) => console.error(error));
}

export function runWithDialogs(run: (dialogs: typeof Dialogs) => unknown): void {
  runWith('corvex/helpers/model-dialogs', run);
}
