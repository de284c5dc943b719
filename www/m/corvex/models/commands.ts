import { lazy, ModuleLoadError } from '@/lib/lazy';

/**
 * Runs the commands of a model with the module that holds their code. Models come in long lists on every page: what a
 * click on one of them may need is loaded with the click.
 */
export function commandsOf<Commands>(load: () => Promise<Commands>) {
  return (run: (commands: Commands) => unknown): void => {
    load()
      .then(run)
      .catch((problem: unknown) => {
        // Requests and loads that fail have been told to the user.
        if (problem instanceof Error && !(problem instanceof ModuleLoadError)) console.error(problem);
      });
  };
}

export const runWithDialogs = commandsOf(lazy(() => import('@/corvex/helpers/model-dialogs')));
