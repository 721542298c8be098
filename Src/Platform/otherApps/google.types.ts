export interface GoogleAccount {
  id: string
  email: string
  name: string | null
  photo: string | null
  idToken: string
}

/** Always lets the user choose an account. `null`: closed without a choice. */
export type SignInWithGoogle = () => Promise<GoogleAccount | null>
