import Attachment from '@/corvex/models/attachment.model';
import { t } from '@/lib/i18n';
import { phoneBridge } from '@/lib/phone-bridge';
import { getQivRestUrl } from '@/lib/helpers-urls';

/** Sends a file that another app has shared: only the device's own client can read it. */
export async function uploadSharedFile(path: string): Promise<Attachment> {
  const { http } = phoneBridge();
  http.setCookie(getQivRestUrl('/'), `PHPSESSID=${window.MobilePersistenceService?.getSessionToken()}`);
  const answer = await http.uploadFile(getQivRestUrl('/attachments/upload'), path, 'files');
  return Attachment.fromAnswer(JSON.parse(answer));
}

/** That the file didn't arrive, and why, if the platform has said so. */
export function describeUploadFailure(failure: unknown): string {
  const message = t('main:contribute.file.flash.errorWhenUploadingAttachment');
  try {
    const { title } = JSON.parse((failure as { error: string }).error) as { title?: string };
    return title ? `${message} \n${title}` : message;
  } catch {
    return message;
  }
}
