/**
 * Lists the sign-ins of the demo world, each with its kind of user and its organisation. The list
 * is checked against this interface by satisfies, while as const keeps the exact texts in its
 * type.
 */
export interface DemoAccount {
  readonly kind: string;
  readonly organisation: string;
  /** what to type as user name or e-mail address */
  readonly name: string;
  /**
   * Typed as the password. The staff tools' tests have the entries of the service staff and the
   * school manager written out, so a change to either is needed there too.
   */
  readonly secret: string;
}

/** One sign-in for each kind of user; the demo world is built around these. */
export const demoAccounts = [
  { kind: 'pupil', organisation: 'Larkhill Primary School', name: 'mila.tarn', secret: '1234' },
  { kind: 'teacher', organisation: 'Larkhill Primary School', name: 'teacher@larkhill.example', secret: 'Teacher1' },
  { kind: 'class teacher', organisation: 'Larkhill Primary School', name: 'reed@larkhill.example', secret: 'Teacher1' },
  {
    kind: 'school manager',
    organisation: 'Larkhill Primary School',
    name: 'manager@larkhill.example',
    secret: 'Manager1',
  },
  {
    kind: 'trust manager',
    organisation: 'Fenwater Learning Trust',
    name: 'trust@fenwater.example',
    secret: 'Trust123',
  },
  { kind: 'parent', organisation: 'Osterley family', name: 'parent@osterley.example', secret: 'Parent12' },
  { kind: 'child', organisation: 'Osterley family', name: 'juno.osterley', secret: '1234' },
  { kind: 'tutor', organisation: 'Quickstep Tutoring', name: 'tutor@quickstep.example', secret: 'Tutor123' },
  { kind: 'tutee', organisation: 'Quickstep Tutoring', name: 'ravi.moss', secret: '1234' },
  { kind: 'service staff', organisation: 'Quilvo', name: 'staff@quilvo.example', secret: 'Staff123' },
] as const satisfies readonly DemoAccount[];
