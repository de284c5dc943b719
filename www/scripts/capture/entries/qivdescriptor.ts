import { DescriptorEditor } from '../descriptor/descriptor-editor';

declare global {
  var QivDescriptor: DescriptorEditor | undefined;
}

window.QIV_HTTP_WEB_PATH ||= false;
// A second click on the bookmark goes to the editor that is there.
if (!window.QivDescriptor?.load) window.QivDescriptor = new DescriptorEditor();
window.QivDescriptor.init();
window.QivDescriptor.load();
