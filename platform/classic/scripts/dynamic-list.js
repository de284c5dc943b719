/* The lists of fields in the platform's forms: a further field on demand, and no value twice. */
window.HT_DynamicList = {
  add(button) {
    const list = button.parentElement.querySelector('.ht_dynlist');
    const item = list.querySelector('template').content.cloneNode(true);
    const input = item.querySelector('input');
    list.append(item);
    input.focus();
  },

  checkAllList(form) {
    return Array.from(document.querySelectorAll(`${form} .ht_dynlist`)).every((list) => {
      const inputs = Array.from(list.querySelectorAll('input'));
      const twice = inputs.find(
        (input, index) => inputs.findIndex(({ value }) => value === input.value) < index,
      );
      if (twice) window.showInformDialog(list.dataset.twice);
      return !twice;
    });
  },
};
