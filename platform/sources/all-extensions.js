/* The forms of a source server's types, as it sends them to the catalogue. Its texts are in the namespace "sources". */
/* oxlint-disable korvane/form-editors -- a server's script imports nothing: the catalogue has loaded them */

window.define('base-form', ['generic-form-view', 'translate'], function (GenericForm, translate) {
  const text = (key) => translate(`sources:form.${key}`);

  return GenericForm.extend({
    text,

    /** What a type has beside its name and its address. */
    ownFields() {
      // Types override this; those that don't have only a name and an address.
      return {};
    },

    // Own fields are spread last, so a type that returns a "url" or "name" would replace the
    // common one. The address label comes from addressTitle if the type sets it.
    getSchemaDefinition() {
      return {
        name: { title: text('name'), validators: ['required'] },
        url: { title: text(this.addressTitle ?? 'address'), validators: ['required', 'url'] },
        ...this.ownFields(),
      };
    },

    // The preview opens in a dialog of the surrounding page, so the button is hidden when the form
    // is itself the top window.
    onRender() {
      const button = Object.assign(document.createElement('button'), {
        type: 'button',
        className: 'mdc-button mdc-button--outlined',
        textContent: text('preview'),
        hidden: window.parent === window,
      });
      button.style.order = '2';
      button.addEventListener('click', () => this.preview());
      this.el.querySelector('.source-form-buttons').append(button);
    },

    /** In a dialog of the page around, which has the room. It gets no login. */
    preview() {
      // A type may lack either field, and an absent or empty one is sent as an empty text.
      const [urls, query] = ['url', 'query'].map((key) => (this.fields[key] && this.getValue(key)) || '');
      // validate() returns an error if there is one, which stops the preview. The address is
      // checked where the form has one, otherwise the query.
      if (this.fields[this.fields.url ? 'url' : 'query'].validate()) return;
      const fields = new URLSearchParams({ mod: 'data', action: 'cairnelpreview', urls, query });
      // Repeating "exclude[]" for each part lets PHP read them as one array.
      for (const part of (this.fields.exclude && this.getValue('exclude')) || [])
        fields.append('exclude[]', part);
      window.parent.showQIVDialog(`ajax.php?${fields}`, false, 'cairnel_preview', '', {
        editable: false,
        modal: true,
      });
    },

    getCatalogueSchemaDefinition() {
      // Each value also picks its label, so a new interval needs a text such as "every-15" in the
      // translations.
      const options = [15, 60, 1440].map((value) => ({ value, label: text(`every-${value}`) }));
      return {
        frequency: { type: 'Select', title: text('frequency'), options, defaultValue: 60 },
        agent: { title: text('agent'), help: text('agent-help') },
      };
    },
  });
});

window.define('rss-source-view', ['base-form'], function (BaseForm) {
  return BaseForm.extend({
    addressTitle: 'feed-address',

    ownFields() {
      return { fulltext: { type: 'Checkbox', title: this.text('full-text') } };
    },
  });
});

window.define('web-source-view', ['base-form'], function (BaseForm) {
  return BaseForm.extend({
    ownFields() {
      return {
        follow: { type: 'Checkbox', title: this.text('follow'), frontOnly: true },
        depth: { type: 'Number', title: this.text('depth'), validators: [{ type: 'range', min: 1, max: 5 }] },
        exclude: { type: 'List', title: this.text('exclude'), emptyAddLabel: true },
      };
    },

    fillData() {
      // The checkbox isn't stored but derived from the depth: 3 ticks it, while null or 0 leaves
      // it clear. onChange then shows or hides the dependent fields to match.
      this.setValue({ follow: this.getValue('depth') > 0 });
      this.onChange();
    },

    onChange() {
      const follows = Boolean(this.getValue('follow'));
      this.toggleField('depth', follows);
      this.toggleField('exclude', follows);
      // An empty depth is what records that links aren't followed, so it must be cleared along
      // with the checkbox. The excluded parts are hidden but keep their value.
      if (!follows) this.setValue({ depth: null });
    },
  });
});

window.define('press-source-view', ['base-form'], function (BaseForm) {
  return BaseForm.extend({
    ownFields() {
      // The hint about a kept password appears only when editing a source that already has an
      // account.
      const help = this.isEditing() && this.model.get('account') ? this.text('password-kept') : undefined;
      return {
        account: {
          title: this.text('account'),
          help: this.text('account-help'),
          editorAttrs: { autocomplete: 'off' },
        },
        password: { type: 'Password', title: this.text('password'), help },
      };
    },

    validateFields() {
      const account = this.getValue('account');
      // A password is required only for an account that differs from the stored one: changing
      // "anna" to "ben" without a password stops the form, while leaving "anna" passes. A source
      // without x_options has no known account.
      const isKnown = account === this.model.get('x_options')?.Account;
      if (!account || isKnown || this.getValue('password')) return true;
      this.setApiErrors([{ propertyPath: 'password', message: this.text('password-missing') }]);
      return false;
    },
  });
});

window.define('social-source-view', ['base-form'], function (BaseForm) {
  return BaseForm.extend({
    addressTitle: 'account-address',

    ownFields() {
      return {
        token: { type: 'SourceComplexLogin', title: this.text('login') },
        account: { type: 'Hidden' },
      };
    },

    fillData() {
      // The server keeps the token of a source that it has.
      this.showLogin(this.isEditing() ? 'kept' : '', this.model.get('account'));
    },

    // Draws the login field for either state. A token, or the word "kept" for one the server
    // holds, shows the sign-out button and the account; an empty token shows sign-in and clears
    // the account. The editor is rendered first, because the value and the buttons are then set on
    // it.
    showLogin(token, account = '') {
      const editor = this.getEditor('token');
      const isLocked = this.shouldSubmissionBeDisabled();
      editor.render({
        buttonName: this.text('sign-in'),
        disabled: isLocked,
        loginEvent: () => this.signIn(editor),
        logoutEvent: () => this.showLogin(''),
      });
      editor.setValue(token);
      this.setValue({ account });
      if (!token) return;
      editor.loginButton.hide();
      editor.logoutButton.show();
      editor.displaySuccessMessage(`${this.text('signed-in')} ${account}`);
    },

    async signIn(editor) {
      // Disabled while the ticket is awaited, so a second click can't start another sign-in.
      // Success draws the field anew; failure must enable the button again.
      editor.loginButton.disable();
      try {
        const { ticket, account } = await editor.getTicket();
        this.showLogin(ticket, account);
      } catch {
        editor.loginButton.enable();
        this.setApiErrors([{ propertyPath: 'token', message: this.text('sign-in-failed') }]);
      }
    },
  });
});

window.define('patents-source-view', ['base-form'], function (BaseForm) {
  return BaseForm.extend({
    ownFields() {
      return { query: { title: this.text('query') } };
    },
  });
});

window.define('qiv_news-source-view', ['patents-source-view'], function (QueryForm) {
  return QueryForm.extend({
    // Takes the inherited fields but passes on only name and query, so there is no address, and
    // the query becomes the required field that preview() checks.
    getSchemaDefinition() {
      const { name, query } = QueryForm.prototype.getSchemaDefinition.call(this);
      return { name, query: { ...query, validators: ['required'] } };
    },
  });
});

// These types add nothing to the base form, but each needs its own name to be found under.
for (const type of ['newsletter', 'blog', 'custom', 'script'])
  window.define(`${type}-source-view`, ['base-form'], (BaseForm) => BaseForm);
