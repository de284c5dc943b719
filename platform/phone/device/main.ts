/* A phone for the browser. It stands where a web-view shell puts its own script, and is no part of the package. */
import { bridge, cacheDirectory } from './bridge';
import { controls } from './controls';
import { addPanel } from './panel';

window.cordova = bridge;
window.resolveLocalFileSystemURL = (_url, success) => success(cacheDirectory);
window.simulatedPhone = controls;
controls.change({});

// The device is ready for whoever listens, however late.
const listen = document.addEventListener.bind(document);
document.addEventListener = (...[name, listener, options]: Parameters<typeof listen>) => {
  listen(name, listener, options);
  if (name === 'deviceready') setTimeout(() => document.dispatchEvent(new Event(name)));
};

addPanel();
