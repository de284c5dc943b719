/** The documentation finds its way by itself. */
export default {};
