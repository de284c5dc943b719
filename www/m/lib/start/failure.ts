import { showPlainPage } from '@/lib/shell/plain-page';
import { detectLanguage } from './texts';

// The texts of the server may be what is missing.
const TEXTS = {
  en: {
    title: 'Korvane couldn’t start',
    text: 'The platform didn’t answer as it should. Check your connection, then try again.',
    retry: 'Try again',
  },
  fr: {
    title: 'Korvane n’a pas pu démarrer',
    text: 'La plateforme n’a pas répondu comme prévu. Vérifiez votre connexion, puis réessayez.',
    retry: 'Réessayer',
  },
};

/** Tells the user that the application didn't start, and lets him try again. */
export function showStartFailure(): void {
  const { title, text, retry } = detectLanguage() === 'fr' ? TEXTS.fr : TEXTS.en;
  showPlainPage({ title, text, action: { label: retry, url: window.location.href } });
  document.querySelector('a')!.addEventListener('click', (event) => {
    event.preventDefault();
    window.location.reload();
  });
}
