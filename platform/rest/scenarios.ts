import { resource } from '../core/resource';
import { scenarios } from '../data/sources';

declare module '../core/resource' {
  interface Resources {
    scenarios: { id: string; name: string };
  }
}

export default resource('scenarios', { type: 'Scenario', rows: () => scenarios });
