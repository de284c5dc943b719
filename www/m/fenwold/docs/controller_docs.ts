import type { TypeName } from '@/consts';
import type { StateConfig } from '@/lib/navigation/definitions';
import type { StateIds } from '@/lib/navigation/graph';

/** Every application answers this; the documentation has drawn its first page by then. */
export default class AppController {
  showDefaultScreen(_type?: TypeName, _ids?: StateIds, _cfg?: StateConfig): void {}
}
