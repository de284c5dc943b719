/*
 * Serves analyses to those for whom isListedFor allows it, without their documents and the data of
 * their runs. An extra action sets with whom an analysis is shared.
 */
import { findAnalysis, isListedFor, mayManage } from '../analyses/runs';
import { many } from '../core/fields';
import { forbidden } from '../core/refusal';
import { resource } from '../core/resource';
import { createAnalyses, type Analysis } from '../data/analyses';

declare module '../core/resource' {
  interface Resources {
    analyze: Analysis;
  }
}

export default resource('analyze', {
  type: 'Analyze',
  rows: createAnalyses,
  read: isListedFor,
  show: () => ({ documents: undefined, run: undefined, runIds: undefined, curation: undefined }),
  actions: {
    'POST /:id/users'(call) {
      const analysis = findAnalysis(call, call.params.id ?? '');
      // Finding an analysis is not enough to share it: that takes the right to manage it. The new
      // list replaces the former one.
      if (!mayManage(analysis, call)) throw forbidden();
      analysis.shared = many('users')(call.body.users, call.data);
      return { users: analysis.shared };
    },
  },
});
