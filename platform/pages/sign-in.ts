import type { FastifyInstance, FastifyReply } from 'fastify';
import { ROLES, type Role } from '../core/roles';
import type { Sessions } from '../core/sessions';
import { escapeHtml, page } from '../core/web';
import { type User } from '../data/types';

const CHOICES: Record<Role, string> = {
  reader: 'Reads the portal, follows topics, gets newsletters',
  editor: 'Also writes: topics, documents, newsletters',
  admin: 'Also manages: sections, sources, people',
};

const styles = `<style>
body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #f4f6f9; color: #1c2733;
  font: 16px/1.5 system-ui, sans-serif; }
main { width: min(26rem, 100vw - 2rem); padding: 2rem; box-sizing: border-box; background: #fff; border-radius: 12px;
  box-shadow: 0 1px 2px #1c273320, 0 8px 24px #1c273314; }
h1 { margin: 0 0 .25rem; font-size: 1.375rem; }
p { margin: 0 0 1.5rem; color: #53616f; }
a { display: block; margin-top: .5rem; padding: .75rem 1rem; border: 1px solid #d5dce4; border-radius: 8px;
  color: inherit; text-decoration: none; }
a:hover { border-color: #1f5fbf; } a:focus-visible { outline: 3px solid #1f5fbf66; }
b { color: #1f5fbf; } span { display: block; font-size: .875rem; color: #53616f; }
</style>`;

/** Whoever came by a link gets to what it names; a redirection keeps the part after "#". */
const keepAddress = `<script>
if (location.pathname === '/m/') {
  addEventListener('click', ({ target }) => Object.assign(target.closest('a') ?? {}, { search: location.search, hash: location.hash }));
}
</script>`;

/** The page of somebody who signed out: it offers to sign in again as one of three people. */
const signInPage = () =>
  page({
    title: 'Korvane',
    head: styles,
    body: `<main><h1>You are signed out</h1><p>Sign in again as</p>${ROLES.map(
      (role) =>
        `<a href="/sign-in/${role}"><b>${escapeHtml(role)}</b><span>${escapeHtml(CHOICES[role])}</span></a>`,
    ).join('')}</main>${keepAddress}`,
  });

/** Whoever has signed in again and goes back must not find it in the browser's memory. */
export const sendSignInPage = (reply: FastifyReply) =>
  reply.type('text/html; charset=utf-8').header('cache-control', 'no-store').send(signInPage());

/** "/sign-in/editor" and so on, and the two addresses that end a session. */
export function addSignIn(app: FastifyInstance, sessions: Sessions, users: () => User[]): void {
  app.get<{ Params: { role: string } }>('/sign-in/:role', (request, reply) => {
    const user = users().find(({ login }) => login === request.params.role);
    if (!user) return sendSignInPage(reply);
    sessions.open(reply, user.id);
    const [, query] = request.url.split('?');
    return reply.redirect(query ? `/m/?${query}` : '/m/');
  });
  app.get('/rest/logout', (request, reply) => {
    sessions.close(request, reply);
    return reply.code(204).send();
  });
  app.get('/logout.php', (request, reply) => {
    sessions.close(request, reply);
    return sendSignInPage(reply);
  });
}
