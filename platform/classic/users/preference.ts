import type { ClassicModule } from '../../core/classic-module';

export default {
  /** What the classic document view remembers of a person's habits. */
  setPreference({ user, asked }) {
    const habit = { [asked.text('prefName')]: asked.text('prefValue') === 'true' };
    user.preferences.documentViewer = { ...user.preferences.documentViewer, ...habit };
    return {};
  },
} satisfies ClassicModule;
