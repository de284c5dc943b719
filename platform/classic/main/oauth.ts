import type { ClassicModule } from '../../core/classic-module';

export default {
  /** The sample network authorises whoever brings a ticket. */
  getOAuthToken({ asked, user }) {
    const data = { username: `@${user.login}`, access_token: crypto.randomUUID() };
    return { YUIParam: { responseExtension: asked.text('ticket') ? { success: { data } } : {} } };
  },
} satisfies ClassicModule;
