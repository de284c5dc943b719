import { lazy, ModuleLoadError } from '@/lib/lazy';
import { openLate } from '@/lib/navigation/leaving';

/**
 * Runs the commands of a model with the module that holds their code. Models come in long lists on every page: what a
 * click on one of them may need is loaded with the click. A command that `opens` a dialog first isn't run once the user has
 * gone on.
 */
export function commandsOf<Commands>(load: () => Promise<Commands>) {
  return (run: (commands: Commands) => unknown, { opens = false } = {}): void => {
    const running = opens ? openLate(load(), run) : load().then(run);
    running.catch((problem: unknown) => {
      // Requests and loads that fail have been told to the user.
      if (problem instanceof Error && !(problem instanceof ModuleLoadError)) console.error(problem);
    });
  };
}

const runDialogs = commandsOf(lazy(() => import('@/corvex/helpers/model-dialogs')));

export const runWithDialogs = (run: Parameters<typeof runDialogs>[0]) => runDialogs(run, { opens: true });
