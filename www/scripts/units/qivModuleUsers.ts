/*
 * Publishes UsersModule and makes the result the default export.
 */
import { UsersModule } from '@classic/mod/users/users.module';
import { publish } from '@classic/shell/publish';

export default publish({ UsersModule });
