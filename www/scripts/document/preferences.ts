import { change } from '@classic/shell/io/ask';
import { T } from '@classic/shell/labels';
import { settings } from '@classic/shell/settings';

type Value = string | number | boolean;

/** The user's preferences about documents, as the server gave them and as they were changed since. */
export const savedPreferences = (): Record<string, Value | undefined> => (settings.docPref ??= {});

/** How the user likes to see documents. Each change is saved. */
export class ViewerPreferences {
  readonly preferences: Record<string, Value | undefined>;

  constructor(opened: { summaryOpened: boolean; detailsOpened: boolean }) {
    this.preferences = { ...opened };
  }

  /** False when nothing changed. */
  setPref(name: string, value: Value): boolean {
    const saved = savedPreferences();
    if (saved[name] && String(saved[name]) === String(value)) return false;
    if (this.preferences[name] === value) return false;
    // The page's next viewer starts from the configuration.
    this.preferences[name] = saved[name] = value;
    this.savePref(name, value);
    return true;
  }

  savePref(name: string, value: Value): void {
    const saving =
      typeof value === 'boolean'
        ? change('diff.save_preferences', { preference: name, value: value ? '1' : '0' })
        : change('diff.save_preference_value', { preference: name, what: name, value });
    saving.catch(console.warn);
  }
}

interface Variables {
  /** What the status menu offers, in its order. */
  statuses?: [code: string, label: string][];
  /** The key of the module that shows documents. */
  module?: string;
  lang?: string;
  /** A script that defines ready pictures for the rich editor, and the name of the global in which it does. */
  external_image_list_url?: string;
  external_image_list?: string;
  /** Labels, and addresses of pictures. */
  [key: string]: unknown;
}

/** The values that the server gives the viewer's page. */
export class ViewerVariables {
  constructor(private readonly values: Variables = {}) {}

  get<Key extends string>(key: Key): Variables[Key] {
    return this.values[key];
  }

  set<Key extends string>(key: Key, value: Variables[Key]): void {
    this.values[key] = value;
  }
}

export function viewerValue(key: string): string | undefined {
  const value = window.viewerVariables?.get(key);
  return typeof value === 'string' ? value : undefined;
}

/** The page's own wording comes before the general one. */
export const viewerLabel = (key: string) => viewerValue(key) ?? T(key);
