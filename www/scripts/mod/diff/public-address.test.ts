/*
 * Checks which addresses `isPublicAddress` refuses and accepts for one site.
 */
import { expect, it } from 'vitest';
import { isPublicAddress } from './public-address';

const site = { suffix: '.corp.example', server: 'https://watch.example/korvane/' };

it.each([
  'http://192.168.1.10/a',
  'https://172.20.0.5',
  'http://LOCALHOST:8080/',
  'http://0x7f.1/',
  'http://[::1]/',
  'https://news.example/go?to=10.1.2.3',
  'printer.local/status',
  'https://wiki.corp.example/',
  'https://watch.example/rest/users',
])('refuses %s', (address) => expect(isPublicAddress(address, site)).toBe(false));

it.each(['http://172.32.0.5', 'http://172.1.2.3', 'http://110.1.2.3', 'https://www.localnews.example/a', ''])(
  'accepts "%s"',
  (address) => expect(isPublicAddress(address, site)).toBe(true),
);
