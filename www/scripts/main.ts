import { showStartFailure } from '@/lib/start/failure';
import { publish } from './shell/publish';
import { sandbox } from './shell/sandbox';

/** A page whose first units don't come would stay blank. */
function use(...given: Parameters<typeof sandbox.use>): Promise<void> {
  return sandbox.use(...given).catch((error: unknown) => {
    console.error(error);
    if (!window.Qiv) showStartFailure();
  });
}

// All else that a classic page calls comes with the units that it asks for here.
publish({ QivClassic: { ...sandbox, use } });
