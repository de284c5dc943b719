import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { ROLES, type Role } from '../core/roles';
import type { Sessions } from '../core/sessions';
import { escapeHtml } from '../core/web';
import { bindPunctuation, spoken, words, type Words } from '../core/words';
import { type User } from '../data/types';
import { messagePage } from './message-page';

const CHOICES: Record<Role, Words> = {
  reader: words(
    'Reads the portal, follows topics, gets newsletters',
    'Lit le portail, suit des sujets, reçoit des newsletters',
  ),
  editor: words(
    'Also writes: topics, documents, newsletters',
    'Écrit aussi : sujets, documents, newsletters',
  ),
  admin: words('Also manages: sections, sources, people', 'Gère aussi : rubriques, sources, personnes'),
};

const SIGNED_OUT = words('You are signed out', 'Vous êtes déconnecté');
const AGAIN = words('Sign in again as', 'Se reconnecter en tant que');

/** Whoever came by a link gets to what it names; a redirection keeps the part after "#". */
const keepAddress = `<script>
if (location.pathname === '/m/') {
  addEventListener('click', ({ target }) => Object.assign(target.closest('a') ?? {}, { search: location.search, hash: location.hash }));
}
</script>`;

/** The page of somebody who signed out: it offers to sign in again as one of three people. */
function signInPage(given: string | undefined): string {
  const language = spoken(given);
  const say = (text: Words) => escapeHtml(bindPunctuation(text[language], language));
  const choices = ROLES.map(
    (role) => `<a href="/sign-in/${role}"><b>${escapeHtml(role)}</b><span>${say(CHOICES[role])}</span></a>`,
  );
  return messagePage(language, SIGNED_OUT[language], AGAIN[language], choices.join('') + keepAddress);
}

/** Whoever has signed in again and goes back must not find it in the browser's memory. */
export const sendSignInPage = (reply: FastifyReply, language: string | undefined) =>
  reply.type('text/html; charset=utf-8').header('cache-control', 'no-store').send(signInPage(language));

/** "/sign-in/editor" and so on, and the two addresses that end a session. */
export function addSignIn(app: FastifyInstance, sessions: Sessions, users: () => User[]): void {
  const signOut = (request: FastifyRequest, reply: FastifyReply): string => {
    const id = sessions.userId(request);
    const language = spoken(users().find((user) => user.id === id)?.lang ?? sessions.languageOf(request));
    sessions.close(request, reply, language);
    return language;
  };

  app.get<{ Params: { role: string } }>('/sign-in/:role', (request, reply) => {
    const user = users().find(({ login }) => login === request.params.role);
    if (!user) return sendSignInPage(reply, sessions.languageOf(request));
    sessions.open(reply, user.id);
    const [, query] = request.url.split('?');
    return reply.redirect(query ? `/m/?${query}` : '/m/');
  });
  app.get('/rest/logout', (request, reply) => {
    signOut(request, reply);
    return reply.code(204).send();
  });
  app.get('/logout.php', (request, reply) => sendSignInPage(reply, signOut(request, reply)));
}
