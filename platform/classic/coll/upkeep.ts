import type { ClassicModule } from '../../core/classic-module';
import type { Call } from '../../core/call';

/** The figures of the sources are worked out at each request here, so there is nothing to deploy or import. */
function accept(call: Call) {
  call.need('admin');
  return {};
}

export default { deploy_foxx_roisource: accept, reimportBase_roisource: accept } satisfies ClassicModule;
