import { t } from '@/lib/i18n';
import { hasModule, loadModule } from '@/lib/modules';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

/** Loads a screen by its module's id. When the application doesn't have it, the user is told, and gets nothing. */
export async function loadScreen<T>(id: string): Promise<T | undefined> {
  if (hasModule(id)) return loadModule<T>(id);
  SnackBarModule().warning(t('main:screens.missing'));
  return undefined;
}
