import { GetTextContent, SiteLinkDescriptor } from '../page-capture/links';
import { PageCapture } from '../page-capture/page-capture';

declare global {
  var QivSave: PageCapture | undefined;
}

window.QIV_HTTP_WEB_PATH ||= false;
// A second click on the bookmark goes to the capture that is there.
if (!window.QivSave?.start)
  Object.assign(window, { GetTextContent, SiteLinkDescriptor, QivSave: new PageCapture() });
window.QivSave!.start();
