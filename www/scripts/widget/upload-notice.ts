import { whenStarted } from '@classic/bridges/front-end';
import { t } from '@/lib/i18n';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

/** Its text is the front-end's, which an uploader needs for nothing else. */
export default async function tellUploaded(outcome?: string): Promise<void> {
  await whenStarted();
  SnackBarModule().success(outcome || t('korvane:newsletter-wizard.file-upload-success'));
}
