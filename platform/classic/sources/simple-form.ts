/*
 * Adds an RSS source from a name and an address. `SimpleSourceForm` draws the form that sends them
 * to `create_simple_source`, which checks them, creates the source and gives its id to the
 * picker's answer.
 */
import type { ClassicModule } from '../../core/classic-module';
import { isWebAddress } from '../../core/web-address';
import { words } from '../../core/words';
import { created, creationForm } from '../bouquets/picker';
import { refuse } from '../pieces/answers';

/** The short form with which the bouquet picker adds a source. */
export default {
  SimpleSourceForm: (call) =>
    creationForm(call, 'mod=sources&action=create_simple_source', {
      name: call.say(words('Name of the source', 'Nom de la source')),
      url: call.say(words('Address of its feed', 'Adresse de son flux')),
    }),

  create_simple_source(call) {
    const [name, url] = ['name', 'url'].map((field) => call.asked.texts(field)[0]?.trim());
    // Missing and blank fields fail alike after the trim. If both are wrong, the name is the field
    // marked.
    if (!name || !url || !isWebAddress(url)) {
      return refuse(
        call,
        words(
          'A source needs a name, and an address that begins with "http".',
          'Une source doit avoir un nom, et une adresse commençant par « http ».',
        ),
        name ? 'url' : 'name',
      );
    }
    // The mode is fixed; the form doesn't ask for it.
    const { id } = call.create('sources', { name, url, mode: 'rss' });
    return created(call, name, [id]);
  },
} satisfies ClassicModule;
