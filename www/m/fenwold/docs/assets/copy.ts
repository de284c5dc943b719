import SnackBarModule from '@/ui/SnackBar/SnackBar.module';
import copyToClipboard from '@/ui/zelk/utils/copy-to-clipboard';

/** Copies what the reader pressed, and says so. */
export async function copy(text: string): Promise<void> {
  try {
    await copyToClipboard(text);
    SnackBarModule().success(`Copied: ${text}`);
  } catch {
    SnackBarModule().error(`The browser doesn’t let this page copy: ${text}`);
  }
}
