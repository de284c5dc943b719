import { words, type Language, type Words } from './words';

export interface Violation {
  /** The member at fault, such as "name" or "owners[0]". */
  propertyPath: string;
  message: Words;
}

export interface RefusalDetails {
  violations?: Violation[];
  /** Short names by which the client tells special failures apart. */
  title?: string;
  code?: string;
}

export const FAILED = words('An error occurred', 'Une erreur est survenue');

/** Thrown wherever a request can't be served; the client gets it in the platform's own form. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly description: Words,
    readonly details: RefusalDetails = {},
  ) {
    super(description.en);
  }

  toAnswer(language: Language): object {
    const { violations, ...rest } = this.details;
    return {
      '@context': '/rest/contexts/Error',
      '@type': violations ? 'ConstraintViolationList' : 'hydra:Error',
      'hydra:title': FAILED[language],
      'hydra:description': this.description[language],
      ...rest,
      ...(violations && {
        violations: violations.map(({ propertyPath, message }) => ({
          propertyPath,
          message: message[language],
        })),
      }),
    };
  }
}

/** Tells by its names what was deleted. */
export function gone(names: string[]): Words {
  const isOne = names.length === 1;
  return words(
    `${names.map((name) => `“${name}”`).join(', ')} ${isOne ? 'doesn’t' : 'don’t'} exist any more.`,
    `${names.map((name) => `« ${name} »`).join(', ')} ${isOne ? 'n’existe' : 'n’existent'} plus.`,
  );
}

export const badRequest = (description: Words) => new Refusal(400, description);

export const signedOut = () =>
  new Refusal(
    401,
    words('Your session has ended. Sign in again.', 'Votre session a expiré. Reconnectez-vous.'),
  );

export const forbidden = () =>
  new Refusal(403, words('You are not allowed to do this.', 'Vous n’êtes pas autorisé à faire cela.'));

/** `name` is that of what was deleted, if it had one. */
export const notFound = (name = '') =>
  new Refusal(
    404,
    name ? gone([name]) : words('This item does not exist any more.', 'Cet élément n’existe plus.'),
  );

/** The answer to values that can't be saved: one message for each member at fault. */
export function invalid(violations: Violation[]): Refusal {
  const join = (language: Language) =>
    violations.map(({ propertyPath, message }) => `${propertyPath}: ${message[language]}`).join('\n');
  return new Refusal(422, words(join('en'), join('fr')), { violations });
}
