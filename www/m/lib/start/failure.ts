import { wordsIn } from '@/lib/languages';
import { showPlainPage } from '@/lib/shell/plain-page';
import { detectLanguage } from './texts';

/** Tells the user that the application didn't start, and lets him try again. */
export function showStartFailure(): void {
  const { title, text, retry } = wordsIn(detectLanguage()).startFailure;
  showPlainPage({ title, text, action: { label: retry, url: window.location.href } });
  document.querySelector('a')!.addEventListener('click', (event) => {
    event.preventDefault();
    window.location.reload();
  });
}
