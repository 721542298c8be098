export interface GoogleAccount {
  id: string
  email: string
  name: string | null
  photo: string | null
  idToken: string
}

/** The person always chooses anew. `null`: closed without a choice. */
export type SignInWithGoogle = () => Promise<GoogleAccount | null>
