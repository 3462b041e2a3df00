namespace engine {
}
