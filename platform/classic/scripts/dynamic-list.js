/* The lists of fields in the platform's forms: a further field on demand, and no value twice. */
window.HT_DynamicList = {
  add(button) {
    const list = button.parentElement.querySelector('.ht_dynlist');
    const item = list.querySelector('template').content.cloneNode(true);
    const input = item.querySelector('input');
    list.append(item);
    input.focus();
  },

  /** Enter leads from one value to the next: it would send the form before the list is whole. */
  goOn(event) {
    const list = event.target.closest('.ht_dynlist');
    if (event.key !== 'Enter' || !list || event.target.type !== 'text') return;
    event.preventDefault();
    const inputs = Array.from(list.querySelectorAll('input'));
    const next = inputs[inputs.indexOf(event.target) + 1];
    if (next) next.focus();
    else if (event.target.value.trim()) this.add(list);
  },

  /** Takes away the row whose button was pressed. */
  remove({ target }) {
    const [field, button] = [target.closest('fieldset'), target.closest('.ht_dynlist button')];
    if (!button) return;
    this.discard(button.parentElement);
    this.join(field);
    field.querySelector(':scope > :last-child button').focus();
  },

  /** Empties the row as by hand: the client hears of it, and asks before such a change is lost. */
  discard(row) {
    row.querySelector('input:not([type="hidden"])').select();
    document.execCommand('delete');
    row.remove();
  },

  /** Writes the values of a list into the hidden field beside it. */
  join(field) {
    const values = Array.from(field.querySelectorAll('.ht_dynlist input'), ({ value }) => value);
    field.querySelector('[type="hidden"]').value = values.join(',');
  },

  checkAllList(form) {
    return Array.from(document.querySelectorAll(`${form} .ht_dynlist`)).every((list) => {
      const inputs = Array.from(list.querySelectorAll('input'));
      const twice = inputs.find(
        (input, index) => input.value && inputs.findIndex(({ value }) => value === input.value) < index,
      );
      if (twice) window.showInformDialog(list.dataset.twice);
      return !twice;
    });
  },
};

window.resetMultiString = (name) => {
  const list = window.Qiv.one(`.ht_dynlist[data-name="${name}"]`);
  list?.replaceChildren(list.querySelector('template'));
};

window.addStringValue = (name, value) => {
  const list = window.Qiv.one(`.ht_dynlist[data-name="${name}"]`);
  list.append(list.querySelector('template').content.cloneNode(true));
  list.lastElementChild.querySelector('input').value = value;
};
