import { publish } from './shell/publish';
import { sandbox } from './shell/sandbox';

// All else that a classic page calls comes with the units that it asks for here.
publish({ QivClassic: sandbox });
