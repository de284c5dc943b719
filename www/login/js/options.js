/* The app signs in with a login and a password. */
window.mobileOptions = { login: true };
