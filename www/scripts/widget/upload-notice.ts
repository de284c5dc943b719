import { whenStarted } from '@classic/bridges/front-end';
import { t } from '@/lib/i18n';
import SnackBarModule from '@/ui/SnackBar/SnackBar.module';

/** How an upload has ended. It is the front-end's message, which an uploader needs for nothing else. */
export default async function tellUploaded(outcome?: string, hasFailed = false): Promise<void> {
  await whenStarted();
  if (outcome && hasFailed) SnackBarModule().error(outcome);
  else SnackBarModule().success(outcome || t('korvane:newsletter-wizard.file-upload-success'));
}
