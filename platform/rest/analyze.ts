import { many } from '../core/fields';
import { routes } from '../core/resource';

export default routes({
  'POST /analyze/:id/users'(call) {
    call.need('editor');
    return { users: many('users')(call.body.users, call.data) };
  },
});
